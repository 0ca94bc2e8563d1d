import type { VideoTile } from "./group-call-view";
import { splitStage, stageStrip, videoGridLayout } from "./video-layout";

test.each([
  [0, [0, 0], [0, 0]],
  [1, [1, 1], [1, 1]],
  [2, [1, 2], [2, 1]],
  [3, [1, 3], [3, 1]],
  [4, [2, 2], [2, 2]],
  [8, [2, 4], [4, 2]],
  [NaN, [0, 0], [0, 0]],
])("%d pictures find a place each", (count, tall, wide) => {
  const shape = (isWide: boolean) => Object.values(videoGridLayout(count, isWide));
  expect([shape(false), shape(true)]).toEqual([tall, wide]);
});

const tile = (userId: string, screen = false): VideoTile => ({
  userId,
  isSelf: userId === "self",
  view: "video",
  screen,
});

test("the first screen of somebody else takes the stage, the member's own never does", () => {
  const ids = (...tiles: VideoTile[]) => {
    const { stage, strip } = splitStage(tiles);
    return [stage?.userId, strip.map(({ userId }) => userId)];
  };
  expect(ids(tile("self", true), tile("anna"))).toEqual([undefined, ["self", "anna"]]);
  expect(ids(tile("self"), tile("anna", true), tile("boris", true))).toEqual(["anna", ["self", "boris"]]);
  expect([stageStrip(0, true), stageStrip(2, true), stageStrip(2, false)]).toEqual([
    "none",
    "side",
    "bottom",
  ]);
});
