import { fakeGroupCall } from "./fake-group-call";
import { planPeers } from "./peer-planning";

const joinedAt = "2026-01-01T10:00:00.000Z";

test("of any two members exactly one offers, also of those who joined in the same moment", () => {
  const call = fakeGroupCall({ vera: {}, boris: { joinedAt }, anna: { joinedAt }, Zoya: { joinedAt } });
  const ids = call.participants.map(({ user }) => user.id);
  const offers = ids.flatMap((id) => planPeers(call, id).offerTo.map((other) => [id, other].sort().join()));
  expect(new Set(offers).size).toBe(6);
  expect(offers).toHaveLength(6);
});

test("the later one offers to all before, and only what changed is opened or closed", () => {
  const call = fakeGroupCall(["anna", "boris", "vera"]);
  expect(planPeers(call, "vera")).toEqual({
    peers: ["anna", "boris"],
    offerTo: ["anna", "boris"],
    gone: [],
    added: ["anna", "boris"],
  });
  expect(planPeers(call, "anna", ["gleb", "vera"])).toEqual({
    peers: ["boris", "vera"],
    offerTo: [],
    gone: ["gleb"],
    added: ["boris"],
  });
});

test("whoever is not in the call keeps no connection", () => {
  const plan = planPeers(fakeGroupCall(["anna"]), "vera", ["anna", "boris"]);
  expect(plan).toEqual({ peers: [], offerTo: [], gone: ["anna", "boris"], added: [] });
});
