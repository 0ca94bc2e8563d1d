import { fakeGroupCall } from "./fake-group-call";
import type { GroupCall } from "./group-call-records";
import type { GroupCallPhase } from "./group-call-state";
import { groupCallButtonLabel } from "./room-call-rules";

const three = fakeGroupCall(["anna", "boris", "vera"]);
const full = fakeGroupCall(["anna", "boris", "vera", "gleb"]);

test.each<[GroupCall | null, GroupCallPhase, string, boolean]>([
  [full, "joining", "Входим в звонок…", true],
  [null, "active", "Вы уже в звонке", true],
  [null, "idle", "Групповой звонок", false],
  [null, "ended", "Групповой звонок", false],
  [{ ...three, status: "ended" }, "idle", "Звонок уже закончился", true],
  [full, "idle", "В звонке уже 4 человека", true],
  [three, "ended", "Присоединиться к звонку, 3 в комнате", false],
])("the header's button tells what it does: %#", (liveCall, phase, text, disabled) => {
  expect(groupCallButtonLabel(liveCall, phase)).toEqual({ text, disabled });
});
