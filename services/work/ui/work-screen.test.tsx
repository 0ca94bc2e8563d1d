import { act, fireEvent, screen } from "@testing-library/react-native";
import { Stack } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import { Text } from "react-native";

import { WorkScreen } from "./work-screen";

import { createApiClient } from "@/shell/api/api-client";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";

jest.useFakeTimers();
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const replies: Record<string, unknown> = {
  "/work/spaces": [{ id: "s1", name: "Фестиваль" }],
  "/work/spaces/s1": { name: "Фестиваль", description: null, boards: [{ id: "b1", name: "Подготовка" }] },
  "/work/spaces/s2": { name: "Сад", description: "Планы на лето", boards: [] },
  "/work/boards/b1": {
    name: "Подготовка",
    role: "Ведущая",
    columns: [
      { id: "new", name: "Новые", tasks: [] },
      { id: "now", name: "В работе", tasks: [{ id: "t1", key: "Ф-1", title: "Афиша" }] },
    ],
  },
  "/work/tasks/t1": {
    key: "Ф-1",
    title: "Афиша",
    description: "Для печати",
    checklist: [
      { id: "1", text: "Текст", done: true },
      { id: "2", text: "Фото", done: false },
    ],
    comments: [{ id: "1", body: "Готово" }],
  },
};
const asked: string[] = [];
const mockApi = createApiClient({
  baseUrl: "",
  session: { getAccessToken: async () => "token", refresh: async () => ({ kind: "unavailable" }) },
  fetchImpl: async (path) => {
    asked.push(path);
    const reply = replies[path];
    const body = JSON.stringify(reply ?? { message: "Доска закрыта" });
    return { status: reply ? 200 : 403, text: async () => body };
  },
});

const pass = () => act(() => jest.advanceTimersByTimeAsync(DOUBLE_PRESS_MS));

async function open(path: string): Promise<void> {
  asked.length = 0;
  renderRouter(
    { _layout: () => <Stack />, "work/index": WorkScreen, services: () => <Text>Сервисы</Text> },
    { initialUrl: path },
  );
  await pass();
}

async function press(name: string): Promise<void> {
  fireEvent.press(screen.getByRole("button", { name }));
  await pass();
}

test("each level opens the next one, and a double press opens it once", async () => {
  await open("/work");
  const space = screen.getByRole("button", { name: "Фестиваль" });
  const finger = { timeStamp: 0, nativeEvent: { pageX: 100, pageY: 200 } };
  fireEvent.press(space, finger);
  fireEvent.press(space, finger);
  await pass();
  await press("Подготовка");
  screen.getByText("Роль: Ведущая");
  expect(screen.getAllByText("Нет карточек.")).toHaveLength(1);
  await press("Ф-1: Афиша");
  screen.getByRole("heading", { name: "Ф-1" });
  for (const text of ["Афиша", "Для печати", "✓ Текст", "○ Фото", "Готово"]) screen.getByText(text);

  await press("Назад");
  await press("Назад");
  screen.getByRole("button", { name: "Подготовка" });
  await press("Назад");
  screen.getByRole("heading", { name: "Работа" });
  // What was shown is still there.
  expect(asked).toEqual(["/work/spaces", "/work/spaces/s1", "/work/boards/b1", "/work/tasks/t1"]);
});

test("a level opened by a link says what it lacks, and leads back to the services", async () => {
  await open("/work?space=s2");
  screen.getByText("Планы на лето");
  screen.getByText("В этой среде пока нет досок.");
  await press("Назад");
  screen.getByText("Сервисы");
});

test("a level that failed opens on the next try", async () => {
  await open("/work?board=b2");
  expect(screen.getByRole("alert")).toHaveTextContent("Доска закрыта");
  replies["/work/boards/b2"] = { name: "Итоги", role: "", columns: [] };
  await press("Повторить");
  screen.getByRole("heading", { name: "Итоги" });
  expect(screen.queryByRole("alert")).toBeNull();
});
