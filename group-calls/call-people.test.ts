import { callPeople, participantAccessibilityLabel } from "./call-people";
import { fakeGroupCall } from "./fake-group-call";
import { IDLE_GROUP_CALL_STATE } from "./group-call-state";

test("a screen reader hears of everyone in the call what can be seen of them", () => {
  const people = callPeople({
    state: {
      ...IDLE_GROUP_CALL_STATE,
      // The member's own switch is quicker than the server's record.
      call: fakeGroupCall({ Анна: { muted: true }, Борис: { muted: true }, Вера: {} }),
      peerStates: { Анна: "failed", Борис: "reconnecting", Вера: "connected" },
      speaking: ["Анна", "Вера"],
    },
    selfId: "Анна",
  });
  expect(people.map((person) => participantAccessibilityLabel(person))).toEqual([
    "Анна (вы), хозяин звонка, говорит",
    "Борис, микрофон выключен, Связь пропала…",
    "Вера, говорит",
  ]);
  const [anna, boris] = people.map((person, index) =>
    participantAccessibilityLabel(person, { screen: index === 0, cameraOff: true }),
  );
  expect(anna).toBe("Анна (вы), хозяин звонка, показывает экран, говорит");
  expect(boris).toBe("Борис, камера выключена, микрофон выключен, Связь пропала…");
});
