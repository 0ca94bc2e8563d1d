import { messageAt } from "../fake-records";
import type { ChatAttachment, ChatMessage } from "../records";
import { messageA11yLabel, messageExcerpt, messageMeta, messageTime } from "./message-texts";

const createdAt = new Date(2024, 2, 11, 9, 5).toISOString();
const IVAN = { id: "ivan", name: "Иван", avatarUrl: null };
const written = (more: Partial<ChatMessage>) => messageAt(1, { author: IVAN, body: "", createdAt, ...more });
const sent = (kind: string, title: string | null = null) => ({ kind, title }) as ChatAttachment;

test.each<[meta: string, label: string, mine: boolean, message: ChatMessage]>([
  ["09:05", "Иван. Вы дома? 09:05", false, written({ body: "Вы дома?" })],
  ["09:05", "Вы. Да. 09:05, отправлено", true, written({ body: "Да" })],
  ["09:05 · отправляется", "Вы. Да. 09:05, отправляется", true, written({ id: "pending:1", body: "Да" })],
  [
    "изменено · 09:05 · прочитано",
    "Вы. Да. 09:05, изменено, прочитано",
    true,
    written({ body: "Да", editedAt: createdAt, readByOthers: true }),
  ],
  [
    "09:05",
    "Иван. Сообщение удалено. 09:05",
    false,
    written({ body: "Да", editedAt: createdAt, deletedAt: createdAt }),
  ],
  [
    "09:05",
    "Иван. Переслано: Новости. В ответ на: Анна, Голосовое сообщение. 2 фото. Файл: список.txt. Вот. 09:05",
    false,
    written({
      body: "Вот",
      forwardedFrom: "Новости",
      replyTo: { id: "m0", authorName: "Анна", body: "", attachmentKind: "voice" },
      attachments: [sent("image"), sent("file", "список.txt"), sent("image")],
    }),
  ],
])("%s: %s", (meta, label, mine, message) => {
  const time = messageTime(message);
  expect([messageMeta(message, mine, time), messageA11yLabel(message, mine, time)]).toEqual([meta, label]);
});

test("a few words tell which message is meant", () => {
  expect(messageExcerpt(written({ body: " Вы дома? " }))).toBe("«Вы дома?»");
  expect(messageExcerpt(written({ attachments: [sent("voice")] }))).toBe("Голосовое сообщение, 09:05");
  const long = messageExcerpt(written({ body: "🙏".repeat(500) }));
  expect(long).toBe(`«${"🙏".repeat(120)}…»`);
});
