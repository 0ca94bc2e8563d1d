import type { Engine } from "./engine";

export const WINDOW = { width: 412, height: 892 };
const ROW_HEIGHT = 90;
const TEXT_HEIGHT = 20;

export type ViewNode = {
  tag: number;
  view: string;
  props: Record<string, unknown>;
  /** By which React knows it again when something happens to it. */
  handle: unknown;
  children: ViewNode[];
  /** By which libraries know an object of the native side. */
  REANIMATED_MAGIC_KEY: true;
};
type Dispatch = (handle: unknown, event: string, payload: unknown) => void;
type Place = (...measures: number[]) => void;

/** Keeps what React draws as a tree, and tells of touches. Nothing is laid out: a text is low, a row a bit higher. */
export class Screen {
  /** Another one each time that something is drawn. */
  version = 0;
  private drawn: ViewNode[] = [];
  private dispatch: Dispatch = () => undefined;
  private changes = 0;
  private readonly laidOut = new Set<number>();

  constructor(private readonly engine: Engine) {}

  readonly native = {
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268435456,
    unstable_getCurrentEventPriority: () => 32,
    registerEventHandler: (dispatch: Dispatch) => {
      this.dispatch = dispatch;
    },
    createNode: (
      tag: number,
      view: string,
      _root: number,
      props: ViewNode["props"] | null,
      handle: unknown,
    ): ViewNode => ({ tag, view, props: props ?? {}, handle, children: [], REANIMATED_MAGIC_KEY: true }),
    cloneNode: (node: ViewNode) => ({ ...node }),
    cloneNodeWithNewChildren: (node: ViewNode, children: ViewNode[] = []) => ({ ...node, children }),
    cloneNodeWithNewProps: (node: ViewNode, props: object) => ({
      ...node,
      props: { ...node.props, ...props },
    }),
    cloneNodeWithNewChildrenAndProps: (node: ViewNode, props: object) => ({
      ...node,
      props: { ...node.props, ...props },
      children: [],
    }),
    appendChild: (parent: ViewNode, child: ViewNode) => {
      parent.children.push(child);
      return parent;
    },
    createChildSet: (): ViewNode[] => [],
    appendChildToSet: (set: ViewNode[], child: ViewNode) => void set.push(child),
    completeRoot: (_root: number, nodes: ViewNode[]) => {
      this.drawn = nodes;
      this.version += 1;
      for (const node of everyNode(nodes)) this.layOut(node);
    },
    measure: (node: ViewNode, tell: Place) => tell(0, 0, WINDOW.width, heightOf(node), 0, 0),
    measureInWindow: (node: ViewNode, tell: Place) => tell(0, 0, WINDOW.width, heightOf(node)),
    measureLayout: (node: ViewNode, _relativeTo: ViewNode, _fail: unknown, tell: Place) =>
      tell(0, 0, WINDOW.width, heightOf(node)),
    setNativeProps: () => undefined,
    setIsJSResponder: () => undefined,
    dispatchCommand: () => undefined,
    sendAccessibilityEvent: () => undefined,
  };

  /** What a member would see, in the order in which it is drawn. */
  get nodes(): ViewNode[] {
    return everyNode(this.drawn, inFront);
  }

  get texts(): string[] {
    return this.nodes.filter(({ view }) => view === "RCTText").map(textOf);
  }

  /** A short press with a finger. */
  touch(node: ViewNode): void {
    // Nothing has a place, and two buttons at the same one would be taken for one that was pressed twice.
    const touch = {
      identifier: 0,
      target: node.tag,
      pageX: 0,
      pageY: node.tag * 100,
      timestamp: performance.now(),
    };
    this.send(node, "topTouchStart", { ...touch, touches: [touch], changedTouches: [touch] });
    this.send(node, "topTouchEnd", { ...touch, touches: [], changedTouches: [touch] });
  }

  write(node: ViewNode, text: string): void {
    this.send(node, "topChange", { target: node.tag, text, eventCount: (this.changes += 1) });
  }

  private send(node: ViewNode, event: string, payload: object): void {
    setImmediate(() =>
      this.engine.attempt(() => this.dispatch(node.handle, event, this.engine.own(payload))),
    );
  }

  private layOut(node: ViewNode): void {
    if (this.laidOut.has(node.tag)) return;
    const frame = { x: 0, y: 0, width: WINDOW.width, height: heightOf(node) };
    if (node.props.onLayout) this.send(node, "topLayout", { layout: frame });
    else if (node.view === "RNCSafeAreaProvider")
      this.send(node, "topInsetsChange", { insets: INSETS, frame });
    else return;
    this.laidOut.add(node.tag);
  }
}

export const INSETS = { top: 24, left: 0, right: 0, bottom: 16 };

export function textOf({ view, props, children }: ViewNode): string {
  return view === "RCTRawText" ? String(props.text).replaceAll("\u00a0", " ") : children.map(textOf).join("");
}

function heightOf({ view }: ViewNode): number {
  if (/Scroll|Screen|Provider/.test(view)) return WINDOW.height;
  return view === "RCTText" ? TEXT_HEIGHT : ROW_HEIGHT;
}

/** Of the screens on a stack only the last can be seen, and of the tabs the active one. */
function inFront({ view, children }: ViewNode): ViewNode[] {
  if (view === "RNSScreenStack") return children.slice(-1);
  return children.filter((child) => child.view !== "RNSScreen" || child.props.activityState !== 0);
}

function everyNode(nodes: ViewNode[], childrenOf = ({ children }: ViewNode) => children): ViewNode[] {
  return nodes.flatMap((node) => [node, ...everyNode(childrenOf(node), childrenOf)]);
}
