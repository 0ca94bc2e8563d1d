import { REPORT_COMMENT_MAX, reportComment } from "./report";

test.each([
  ["", null],
  [" \n\t ", null],
  ["  Просит денег \n", "Просит денег"],
  [`${" ".repeat(5)}${"а".repeat(REPORT_COMMENT_MAX)}б`, "а".repeat(REPORT_COMMENT_MAX)],
  // Half an emoji would arrive as a broken sign.
  [`${"а".repeat(REPORT_COMMENT_MAX - 1)}🙈`, "а".repeat(REPORT_COMMENT_MAX - 1)],
])("a complaint's comment %j is sent as %j", (typed, sent) => {
  expect(reportComment(typed)).toBe(sent);
});
