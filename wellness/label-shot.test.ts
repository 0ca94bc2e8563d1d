import { LABEL_FAILED_MESSAGE, LABEL_MAX_BYTES, LABEL_TOO_BIG_MESSAGE, takeLabelShot } from "./label-shot";

const largest = "A".repeat((LABEL_MAX_BYTES * 4) / 3 + 1);
const tooLarge = "A".repeat((LABEL_MAX_BYTES * 4) / 3 + 2);

test.each([
  ["one that fits is sent", [largest], [0.6], "taken"],
  ["one that is too large is taken again", [tooLarge, "снимок"], [0.6, 0.3], "taken"],
  ["one that stays too large is refused", [tooLarge, tooLarge], [0.6, 0.3], LABEL_TOO_BIG_MESSAGE],
  ["a camera that gives nothing ends it", [""], [0.6], LABEL_FAILED_MESSAGE],
])("of the pictures of a label, %s", async (_name, pictures, qualities, outcome) => {
  const takePicture = jest.fn<Promise<string>, [number]>();
  for (const picture of pictures) takePicture.mockResolvedValueOnce(picture);
  const shot = await takeLabelShot(takePicture);
  expect(takePicture.mock.calls).toEqual(qualities.map((quality) => [quality]));
  expect(shot.kind === "failed" ? shot.message : shot.kind).toBe(outcome);
});

test("a camera that fails is told of", async () => {
  const shot = await takeLabelShot(() => Promise.reject(new Error("The camera is off")));
  expect(shot).toEqual({ kind: "failed", message: LABEL_FAILED_MESSAGE });
});
