import { RefreshControl, type RefreshControlProps } from "react-native";

export type PullToRefreshProps = Pick<
  RefreshControlProps,
  "refreshing" | "onRefresh" | "progressViewOffset"
> & {
  /** The indicator's colour. */
  color: string;
};

/** Given to a scrolling view as its `refreshControl`, which hands it further properties of its own. */
export function PullToRefresh({ color, ...rest }: PullToRefreshProps) {
  return <RefreshControl {...rest} colors={[color]} tintColor={color} />;
}
