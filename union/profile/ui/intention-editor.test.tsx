/*
 * Drives the goals editor through what a member sees and presses, and checks the reports it sends.
 * `show` puts it under a small owner that stores each report and passes it back, so a test can
 * press several times in a row as on a real screen. Weights and genders go into one list, which
 * makes the order between the two callbacks part of the expectation. Weights are written as
 * family/business/friendship/service.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import type { IntentionWeights, SoughtGender } from "../intentions";
import { IntentionEditor } from "./intention-editor";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/**
 * A missing age becomes 30, but an explicit null stays null, since a default replaces only
 * undefined. That is how the tests ask for an account without a date of birth.
 */
type Member = { age?: number | null; gender?: string | null; seeks?: SoughtGender | null };

const weights = (family: number, business: number, friendship: number, service: number) => ({
  family,
  business,
  friendship,
  service,
});

/** The editor over an owner that keeps what it is told, and the list of what it was told. */
function show(start: IntentionWeights, { age = 30, gender = null, seeks = null }: Member = {}) {
  // Weights arrive as text such as "0/50/50/0", and a gender as itself or null.
  const told: (string | null)[] = [];
  function Owner() {
    const [goals, setGoals] = useState(start);
    const [seeksGender, setSeeksGender] = useState(seeks);
    return (
      <IntentionEditor
        weights={goals}
        onChange={(next) => {
          told.push(`${next.family}/${next.business}/${next.friendship}/${next.service}`);
          setGoals(next);
        }}
        viewerAge={age}
        viewerGender={gender}
        seeksGender={seeksGender}
        onSeeksGenderChange={(next) => {
          told.push(next);
          setSeeksGender(next);
        }}
      />
    );
  }
  render(<Owner />);
  // The array is live: later presses add to it. Tests that check in stages empty it with
  // `splice(0)`.
  return told;
}

/**
 * The state is a filter of the query, so a goal in another state isn't found and the call throws.
 * A bare `goal(...)` line is thus an assertion too.
 */
const goal = (name: string | RegExp, state: { checked?: boolean; disabled?: boolean } = {}) =>
  screen.getByRole("checkbox", { name, ...state });
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const FAMILY = "Создание семьи";
const MODE = /^Тонкая настройка/;
const LAST_GOAL = /^Оставьте хотя бы одну цель/;

// Only one test turns fake timers on, but the reset runs after each, so a failure there can't
// leave them on for the next.
afterEach(() => jest.useRealTimers());

test("ticked goals share evenly, and the last one stays", () => {
  const told = show(weights(0, 100, 0, 0));
  fireEvent.press(goal("Бизнес и проекты"));
  // The refused press reports nothing; the alert is the only answer, and the next accepted press
  // clears it.
  expect(told).toEqual([]);
  expect(screen.getByRole("alert")).toHaveTextContent(LAST_GOAL);
  goal("Бизнес и проекты", { checked: true });

  fireEvent.press(goal("Дружба по интересам"));
  expect(told).toEqual(["0/50/50/0"]);
  expect(screen.queryByText(LAST_GOAL)).toBeNull();
});

test("the family goal brings the gender to look for along, and takes it away", () => {
  const told = show(weights(0, 50, 50, 0), { gender: "female" });
  fireEvent.press(goal(FAMILY));
  // Three goals can't share 100 evenly, so the first takes the odd percent: 34, 33, 33. The gender
  // follows the weights and is "male" for a female account.
  expect(told.splice(0)).toEqual(["34/33/33/0", "male"]);

  // The row is a toggle: taking the tick off reports null, and putting it back reports the same
  // gender again.
  fireEvent.press(goal("Искать только мужчин", { checked: true }));
  fireEvent.press(goal("Искать только мужчин", { checked: false }));
  expect(told.splice(0)).toEqual([null, "male"]);

  fireEvent.press(goal(FAMILY));
  // Without the family goal the gender is cleared as well, and its row disappears.
  expect(told).toEqual(["0/50/50/0", null]);
  expect(screen.queryByText("Искать только мужчин")).toBeNull();
});

// With no gender to go by, the editor offers radio buttons where a known gender gets a single
// tick.
test("an account without a gender is asked whom it looks for", () => {
  jest.useFakeTimers();
  const told = show(weights(100, 0, 0, 0));
  const men = () => fireEvent.press(screen.getByRole("radio", { name: "Только мужчин" }));
  men();
  // Puts the second press outside the double-press window, so that it takes the choice back.
  jest.advanceTimersByTime(DOUBLE_PRESS_MS);
  men();
  expect(told).toEqual(["male", null]);
});

// The uneven 30/35/35 opens the fine mode without a press. One step gives 105, which is reported
// as it stands; only the levelling button brings it to 34/33/33.
test("shares move in steps of five and are brought back to 100", () => {
  const told = show(weights(30, 35, 35, 0), { gender: "male" });
  screen.getByText("Сумма: 100% ✓");
  press(`${FAMILY}: больше на 5%`);
  screen.getByText("Сумма: 105% — должна быть 100%");
  press("Выровнять до 100%");
  expect(told).toEqual(["35/35/35/0", "34/33/33/0"]);
  screen.getByLabelText(`${FAMILY}: 34%`);
  screen.getByText("Сумма: 100% ✓");
});

// The limit applies to each share, not to the sum, which is 105 here. At 0 the lowering button is
// disabled and at 100 the raising one.
test("a share goes no further than 0 and 100", () => {
  const told = show(weights(0, 0, 100, 5));
  for (const name of [`${FAMILY}: меньше на 5%`, "Дружба по интересам: больше на 5%"]) {
    fireEvent.press(screen.getByRole("button", { name, disabled: true }));
  }
  expect(told).toEqual([]);
});

// Only goals above zero take part, so 40/35/25/0 becomes 34/33/33/0. With none chosen, all four
// get 25.
test.each([
  { start: weights(40, 35, 25, 0), even: "34/33/33/0" },
  { start: weights(0, 0, 0, 0), even: "25/25/25/25" },
])("leaving the fine mode evens the goals out to $even", ({ start, even }) => {
  const told = show(start);
  fireEvent.press(goal(MODE, { checked: true }));
  expect(told).toEqual([even]);
  // Goals are checkboxes only outside the fine mode, so finding this one shows that the mode was
  // left.
  goal("Бизнес и проекты", { checked: true });
});

describe("a member who can't look for a family", () => {
  // An unknown age closes the family goal just as 17 does, only with another explanation.
  test.each([
    { age: 17, hint: "Цель «Создание семьи» доступна только с 18 лет." },
    { age: null, hint: /откроется, когда вы укажете дату рождения/ },
  ])("is told why at the age of $age", ({ age, hint }) => {
    const told = show(weights(0, 34, 33, 33), { age });
    screen.getByText(hint);
    fireEvent.press(goal(FAMILY, { checked: false, disabled: true }));
    expect(told).toEqual([]);
  });

  test("can take off the goal that was saved earlier, but not put it back", () => {
    const told = show(weights(25, 25, 25, 25), { age: 17, seeks: "male" });
    // A saved family goal stays enabled so that it can be removed. At zero it closes, and the
    // sought gender goes with it.
    fireEvent.press(goal(FAMILY, { checked: true, disabled: false }));
    expect(told).toEqual(["0/34/33/33", null]);
    goal(FAMILY, { checked: false, disabled: true });
  });

  test("can only lower its share", () => {
    const told = show(weights(5, 95, 0, 0), { age: 17 });
    fireEvent.press(screen.getByRole("button", { name: `${FAMILY}: больше на 5%`, disabled: true }));
    press(`${FAMILY}: меньше на 5%`);
    screen.getByRole("button", { name: `${FAMILY}: меньше на 5%`, disabled: true });
    // Lowering 5 to 0 leaves a sum of 95: steps don't hand the difference to other goals.
    expect(told).toEqual(["0/95/0/0"]);
  });

  test("is never given it by evening out", () => {
    const told = show(weights(0, 0, 0, 0), { age: 17 });
    press("Выровнять до 100%");
    // The family goal is left out, so three goals share 100 instead of four.
    expect(told).toEqual(["0/34/33/33"]);
  });
});
