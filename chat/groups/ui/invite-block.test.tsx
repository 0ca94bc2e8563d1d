import { fireEvent, render, screen } from "@testing-library/react-native";

import { InviteBlock } from "./invite-block";

const people = ["Иван", "Мария", "Надежда", "Пётр", "Ян"].map((name) => ({ id: name, name }));
const memberOf = (user: (typeof people)[number]) => ({ user, role: "member", joinedAt: "" }) as const;

test.each([
  ["nobody fits the search", people, [], "Никто не найден по этому имени."],
  ["everyone is a member", people, people.map(memberOf), "Все, с кем есть переписка, уже здесь."],
  ["nobody could ever be invited", [], [], /^Звать некого/],
])("when %s, it says just that", (_case, items, members, text) => {
  const list = { items, error: null, loading: false, load: jest.fn() };
  render(<InviteBlock people={list} members={members} busyUserId={null} onInvite={jest.fn()} />);
  const search = screen.queryByLabelText("Поиск по имени");
  if (search) fireEvent.changeText(search, "Зина");
  screen.getByText(text);
});
