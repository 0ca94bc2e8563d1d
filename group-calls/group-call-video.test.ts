import type { FakeGroupDevice } from "./engine/fake-group-device";
import {
  ask,
  enter,
  expectAllHear,
  family,
  settle,
  setUpFakeGroupCalls,
  talking,
} from "./engine/fake-group-members";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeGroupCalls();

const pictures = (device: FakeGroupDevice) => device.alive.tracks.filter((source) => source !== "microphone");
/** What the connections carry: the same for everybody. */
function sent(device: FakeGroupDevice): string | undefined {
  const open = device.links.filter(({ isOpen }) => isOpen);
  const [source, ...others] = new Set(
    open.map(({ videoTrack }) => device.captured.find(({ track }) => track === videoTrack)?.source),
  );
  expect(others).toEqual([]);
  return source;
}
const seat = ({ portal, memberId }: FakeGroupDevice) =>
  portal.of(memberId)?.participants.find(({ user }) => user.id === memberId);

describe("the camera", () => {
  test("is seen by everybody, also by those who come later, and turns off for all", async () => {
    const { anna, boris, vera } = await family();
    enter(anna);
    enter(boris);
    await settle(1000);
    await anna.view.toggleCamera();
    await settle();
    expect([sent(anna), anna.view.sendingVideo, boris.view.remoteVideoOff.anna]).toEqual([
      "camera",
      true,
      false,
    ]);
    enter(vera);
    await settle(1000);
    expect([sent(anna), vera.view.remoteVideoOff.anna]).toEqual(["camera", false]);
    await anna.view.toggleCamera();
    await settle();
    expect([sent(anna), pictures(anna), vera.view.remoteVideoOff.anna]).toEqual([undefined, [], true]);
    expect(seat(anna)?.video).toBe(false);
  });

  test("brings the sound to the loudspeaker of those who see it, until the last one goes", async () => {
    const { anna, boris, vera } = await talking();
    anna.view.reportScreenMounted(true);
    expect([anna.sound, boris.sound]).toEqual(["audio", "audio"]);
    void boris.view.toggleCamera();
    void vera.view.toggleCamera();
    await settle();
    expect([anna.sound, boris.sound]).toEqual(["video", "audio"]);
    anna.view.reportScreenMounted(false);
    void boris.view.toggleCamera();
    await settle();
    expect(anna.sound).toBe("video");
    void vera.view.toggleCamera();
    await settle();
    expect(anna.sound).toBe("audio");
  });

  test("stays off when the server has no place for it, and the member is told why", async () => {
    const { portal, anna } = await talking();
    portal.fail("anna", "setVideo", "refused");
    await anna.view.toggleCamera();
    expect(anna.view).toMatchObject({ cameraOn: false, state: { actionError: "Не получится" } });
    anna.view.clearActionError();
    expect(anna.state.actionError).toBeNull();
  });

  test("gives its place back when the phone refuses it", async () => {
    const { anna } = await talking();
    anna.refuses.add("camera");
    await anna.view.toggleCamera();
    await settle();
    expect([anna.view.cameraOn, seat(anna)?.video]).toEqual([false, false]);
    expect(anna.state.actionError).toContain("Нет доступа к микрофону или камере");
  });

  test("films nobody who has left the app, except in the small window", async () => {
    const { anna, boris } = await talking();
    await anna.view.toggleCamera();
    await settle();
    anna.become("background");
    await settle();
    expect([pictures(anna), boris.view.remoteVideoOff.anna, anna.view.cameraOn]).toEqual([[], true, true]);
    anna.become("active");
    await settle();
    expect([pictures(anna), boris.view.remoteVideoOff.anna]).toEqual([["camera"], false]);
    anna.reportPip(true);
    anna.become("background");
    await settle();
    expect([pictures(anna), sent(anna)]).toEqual([["camera"], "camera"]);
  });

  test("that is allowed too late stays off", async () => {
    const { anna } = await talking();
    const allow = ask(anna, "camera");
    await anna.view.toggleCamera();
    await settle();
    await anna.view.toggleCamera();
    allow();
    await settle();
    expect([pictures(anna), sent(anna), anna.view.localVideoStream]).toEqual([[], undefined, null]);
  });
});

describe("the screen", () => {
  test("takes the camera's place, and gives it back", async () => {
    const { anna, boris } = await talking();
    await anna.view.toggleCamera();
    await settle();
    await anna.view.toggleScreenShare();
    await settle();
    expect([sent(anna), pictures(anna), seat(anna)]).toMatchObject(["screen", ["screen"], { screen: true }]);
    // Only a wish for later.
    const requests = boris.portal.countOf("anna setVideo");
    await anna.view.toggleCamera();
    await anna.view.toggleCamera();
    expect(boris.portal.countOf("anna setVideo")).toBe(requests);
    await anna.view.toggleScreenShare();
    await settle();
    expect([sent(anna), pictures(anna), seat(anna)]).toMatchObject([
      "camera",
      ["camera"],
      { screen: false, video: true },
    ]);
  });

  test("stays alive until no connection carries it any more", async () => {
    const { anna } = await talking();
    await anna.view.toggleScreenShare();
    await settle();
    let letGo = () => {};
    const link = anna.linkTo("boris");
    const replace = link.setVideoTrack.bind(link);
    link.setVideoTrack = async (track) => {
      await new Promise<void>((resolve) => (letGo = resolve));
      await replace(track);
    };
    await anna.view.toggleScreenShare();
    await settle(1000);
    expect([anna.view.screenOn, pictures(anna)]).toEqual([false, ["screen"]]);
    letGo();
    await settle();
    expect(pictures(anna)).toEqual([]);
  });

  test("ends with the phone's own button, too", async () => {
    const { anna } = await talking();
    await anna.view.toggleScreenShare();
    anna.captured.at(-1)?.track.endFromOutside();
    await settle();
    expect([anna.view.screenOn, seat(anna)?.screen, sent(anna)]).toEqual([false, false, undefined]);
  });

  test("is not asked for while somebody else shows theirs, or twice", async () => {
    const { anna, boris } = await talking();
    await anna.view.toggleScreenShare();
    await settle();
    await boris.view.toggleScreenShare();
    expect(boris.state.actionError).toBe("Экран показывает Имя anna");
    expect(boris.captured.map(({ source }) => source)).toEqual(["microphone"]);
    await anna.view.toggleScreenShare();
    await settle();
    void boris.view.toggleScreenShare();
    await boris.view.toggleScreenShare();
    await settle();
    expect(pictures(boris)).toEqual(["screen"]);
  });

  test("that the member has refused is no error, and one that the server refuses is", async () => {
    const { portal, anna } = await talking();
    anna.refuses.add("screen");
    await anna.view.toggleScreenShare();
    expect([anna.state.actionError, portal.countOf("anna setScreen")]).toEqual([null, 0]);
    anna.refuses.clear();
    portal.fail("anna", "setScreen", "refused");
    await anna.view.toggleScreenShare();
    expect([anna.state.actionError, pictures(anna)]).toEqual(["Не получится", []]);
  });

  test("that the others are still told of is taken back with a heartbeat", async () => {
    const { portal, anna } = await talking();
    await anna.view.toggleScreenShare();
    portal.fail("anna", "setScreen", "lost", 3);
    await anna.view.toggleScreenShare();
    await settle(2000);
    expect(seat(anna)?.screen).toBe(true);
    await settle(15_000);
    expect(seat(anna)).toMatchObject({ screen: false, video: false });
  });
});

describe("an answer that comes after the call is over changes nothing in the next one", () => {
  const pictureButtons: [
    "camera" | "screen",
    (device: FakeGroupDevice) => Promise<void>,
    "setVideo" | "setScreen",
  ][] = [
    ["camera", (device) => device.view.toggleCamera(), "setVideo"],
    ["screen", (device) => device.view.toggleScreenShare(), "setScreen"],
  ];
  test.each(pictureButtons)("of the %s", async (source, press, operation) => {
    for (const [isServer, fails] of [
      [true, false],
      [true, true],
      [false, false],
      [false, true],
    ]) {
      const { portal, anna, boris } = await family();
      enter(anna);
      enter(boris);
      await settle(1000);
      const answer = isServer ? portal.delay("anna", operation) : ask(anna, source);
      void press(anna);
      await settle();
      void anna.view.leave();
      enter(anna);
      await settle(1000);
      if (fails && isServer) portal.fail("anna", operation, "refused");
      if (fails && !isServer) anna.refuses.add(source);
      answer();
      await settle(1000);
      expectAllHear(anna, boris);
      expect([pictures(anna), sent(anna)]).toEqual([[], undefined]);
      expect(anna.view).toMatchObject({ cameraOn: false, screenOn: false, state: { actionError: null } });
      await settle(16_000);
      expect(seat(anna)).toMatchObject({ video: false, screen: false });
    }
  });
});

test("a camera that still waits for its turn when the call ends stays off in the next one", async () => {
  const { portal, anna } = await talking();
  const answer = portal.delay("anna", "setMuted");
  anna.view.toggleMute();
  void anna.view.toggleCamera();
  await settle();
  void anna.view.leave();
  enter(anna);
  await settle(1000);
  answer();
  await settle(1000);
  expect([anna.view.cameraOn, pictures(anna)]).toEqual([false, []]);
});

test("the picture's cost follows the network and the number of members", async () => {
  const { anna, boris, vera } = await family();
  anna.reportTransport("wifi");
  enter(anna);
  enter(boris);
  await settle(1000);
  await anna.view.toggleCamera();
  await settle();
  const encodings = () => anna.links.filter(({ isOpen }) => isOpen).map(({ encoding }) => encoding);
  const [full, half, low] = [
    { maxBitrate: 1_200_000, maxFramerate: 30, scaleResolutionDownBy: 1 },
    { maxBitrate: 600_000, maxFramerate: 24, scaleResolutionDownBy: 1.5 },
    { maxBitrate: 300_000, maxFramerate: 24, scaleResolutionDownBy: 3 },
  ];
  expect(encodings()).toEqual([full]);
  enter(vera);
  await settle(1000);
  expect(encodings()).toEqual([half, half]);
  anna.reportTransport("cellular");
  expect(encodings()).toEqual([low, low]);
  await anna.view.toggleScreenShare();
  await settle();
  expect(anna.linkTo("vera")).toMatchObject({
    encoding: { maxBitrate: 300_000, maxFramerate: 10, scaleResolutionDownBy: 1 },
    degradation: "maintain-resolution",
  });
});

test("the diagnostics tell of the member's own picture first", async () => {
  const { anna } = await family();
  expect(await anna.view.videoDiagnostics()).toBe(
    "Своя камера: выключена\n\nСоединений с собеседниками нет.",
  );
  enter(anna);
  await settle();
  await anna.view.toggleCamera();
  await settle();
  expect(await anna.view.videoDiagnostics()).toMatch(/^Своя камера: снимает \(отдаём\)\n\n/);
});
