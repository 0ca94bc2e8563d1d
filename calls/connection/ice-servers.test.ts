/*
 * Pins down how server lists are split by address, how little a log entry reveals and which
 * candidate lines can be parsed.
 */
import { describeIceServerForLog, normalizeIceServers, parseCandidate } from "./ice-servers";

const signIn = { username: "anna", credential: "secret" };

// The second "turn:a" is dropped along with its name "late", since the first entry for an address
// wins. An empty credential is left out, not kept as "".
test("each address gets one entry, and only relays get the sign-in", () => {
  const servers = [
    { urls: ["stun:a", "turn:a"], ...signIn },
    { urls: ["turn:a", "turns:b?transport=tcp"], username: "late", credential: "" },
  ];
  expect(normalizeIceServers(servers)).toEqual([
    { urls: ["stun:a"] },
    { urls: ["turn:a"], ...signIn },
    { urls: ["turns:b?transport=tcp"], username: "late" },
  ]);
});

// The transport is matched in either case and lowered, the scheme only in small letters: "STUN:"
// therefore counts as unknown.
test.each([
  [["turn:relay.test?transport=TCP"], signIn, ["turn", "tcp", true]],
  [["STUN:relay.test"], {}, ["unknown", null, false]],
  [[], {}, ["unknown", null, false]],
])("a log tells of %j no more than its kind", (urls, secrets, [scheme, transport, signedIn]) => {
  const told = describeIceServerForLog({ urls, ...secrets });
  expect(told).toEqual({ scheme, transport, hasUsername: signedIn, hasCredential: signedIn });
  expect(JSON.stringify(told)).not.toMatch(/relay|anna|secret/);
});

// The line that ends in "typ" has seven tokens, one too few; the one with "generation 0" has eight
// but no "typ".
test.each([
  ["a=candidate:1 1 UDP 2122 192.0.2.5 5000 typ host", { type: "host", protocol: "udp" }],
  ["candidate:4 1 tcp 1 192.0.2.5 9 typ relay raddr 0.0.0.0", { type: "relay", protocol: "tcp" }],
  ["candidate:1 1 udp 2122 192.0.2.5 5000 typ", null],
  ["candidate:1 1 sctp 2122 192.0.2.5 5000 typ host", null],
  ["candidate:1 1 udp 2122 192.0.2.5 5000 typ other", null],
  ["candidate:1 1 udp 2122 192.0.2.5 5000 generation 0", null],
  ["1 1 udp 2122 192.0.2.5 5000 typ host", null],
  ["", null],
])("%j", (line, parsed) => {
  expect(parseCandidate(line)).toEqual(parsed);
});
