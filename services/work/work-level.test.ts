import { workPlace } from "./work-level";

test.each([
  [{}, { kind: "spaces" }],
  [{ space: "" }, { kind: "spaces" }],
  [{ space: ["a", "b"] }, { kind: "spaces" }],
  [{ space: "a" }, { kind: "space", id: "a" }],
  [
    { space: "a", board: "b" },
    { kind: "board", id: "b" },
  ],
  [
    { space: "a", board: "b", task: "c" },
    { kind: "task", id: "c" },
  ],
  [
    { board: "b", task: "" },
    { kind: "board", id: "b" },
  ],
])("%j leads to %j", (params, place) => {
  expect(workPlace(params)).toEqual(place);
});
