/*
 * Checks what a new ticket's form starts with and what may be sent from it. The limits are tested
 * on their edges, with and without the device report, because the report takes its share of the
 * 4000 signs. A refused draft must name one field and one message.
 */
import { checkSupportDraft, initialSupportDraft, messageRoom, type SupportDraft } from "./support-draft";

const REPORT = "р".repeat(131);
/**
 * 3867: the whole message less the report and the two line breaks before it.
 */
const ROOM = 4000 - 131 - 2;
const draft = (part: Partial<SupportDraft>): SupportDraft => ({
  category: "other",
  subject: "Тема",
  message: "Текст",
  attachDevice: true,
  ...part,
});

test("the form starts with what its origin says", () => {
  expect(initialSupportDraft("chat")).toEqual(
    draft({ category: "technical", subject: "Не открывается переписка", message: "" }),
  );
  expect(initialSupportDraft(null)).toEqual(draft({ subject: "", message: "" }));
});

test("text and report together fill the room to the last sign", () => {
  expect([messageRoom(REPORT), messageRoom("")]).toEqual([ROOM, 4000]);
  // The spaces and the line break around the texts don't count, as both are trimmed before they
  // are measured. 3867 + 2 + 131 comes to exactly 4000.
  const check = checkSupportDraft(draft({ subject: " Тема ", message: ` ${"т".repeat(ROOM)}\n` }), REPORT);
  expect(check).toEqual({
    ok: true,
    request: { subject: "Тема", category: "other", message: `${"т".repeat(ROOM)}\n\n${REPORT}` },
  });
  expect(checkSupportDraft(draft({ attachDevice: false, message: " Текст " }), REPORT)).toMatchObject({
    request: { message: "Текст" },
  });
});

// In the first case both fields are wrong and the subject is reported. The advice to leave out the
// report appears just when one is attached: 3868 signs are too many beside it, and without it 4001
// are.
test.each<[Partial<SupportDraft>, "subject" | "message", string]>([
  [{ subject: " ", message: "" }, "subject", "Напишите тему — пару слов о вопросе."],
  [{ subject: "т".repeat(161) }, "subject", "Тема длиннее 160 знаков — сократите её."],
  [{ message: "\n" }, "message", "Опишите, что случилось: что делали и что пошло не так."],
  [
    { message: "т".repeat(ROOM + 1) },
    "message",
    `Текст длиннее ${ROOM} знаков — сократите его или не прикладывайте сведения.`,
  ],
  [
    { message: "т".repeat(4001), attachDevice: false },
    "message",
    "Текст длиннее 4000 знаков — сократите его.",
  ],
])("%#: one mistake at a time, with its field", (part, field, error) => {
  expect(checkSupportDraft(draft(part), REPORT)).toEqual({ ok: false, field, error });
});
