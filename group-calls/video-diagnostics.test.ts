import { formatVideoDiagnostics, videoStatsDigest, type VideoDiagnostics } from "./video-diagnostics";

test("the statistics shrink to frames, size and codec", () => {
  const entries = [
    { type: "codec", id: "c1", mimeType: "VIDEO/VP8" },
    { type: "outbound-rtp", kind: "audio", framesEncoded: 5 },
    {
      type: "outbound-rtp",
      mediaType: "video",
      framesSent: 120,
      frameWidth: 640,
      frameHeight: 480,
      codecId: "c1",
    },
    {
      type: "inbound-rtp",
      kind: "video",
      framesDecoded: 0,
      framesReceived: 7,
      frameWidth: 640,
      frameHeight: 0,
    },
  ];
  expect(videoStatsDigest(entries)).toEqual({
    outbound: { frames: 120, size: "640x480", codec: "VP8" },
    inbound: { frames: 0, size: null, codec: null },
  });
  expect(videoStatsDigest([])).toEqual({ outbound: null, inbound: null });
});

test("the text tells each connection's story", () => {
  const sending: VideoDiagnostics = {
    initiator: true,
    connectionState: "connected",
    transceiver: { mid: "1", direction: "sendrecv", current: "sendrecv" },
    sendingTrack: true,
    remoteTrack: false,
    stats: { outbound: { frames: 120, size: "640x480", codec: "VP8" }, inbound: null },
  };
  const waiting: VideoDiagnostics = {
    initiator: false,
    connectionState: "new",
    transceiver: null,
    sendingTrack: false,
    remoteTrack: true,
    stats: { outbound: null, inbound: { frames: 0, size: null, codec: null } },
  };
  const half = { ...waiting, transceiver: { mid: null, direction: "recvonly", current: null } };
  expect(formatVideoDiagnostics([sending, waiting, half])).toBe(
    `Собеседник 1 (offer наш), связь connected
  видеосекция: mid 1, sendrecv / sendrecv
  отдаём: камера в отправителе; кадров 120, 640x480, VP8
  принимаем: дорожки нет; статистики нет

Собеседник 2 (offer его), связь new
  видеосекция: не согласована
  отдаём: дорожки нет; статистики нет
  принимаем: дорожка пришла; кадров 0

Собеседник 3 (offer его), связь new
  видеосекция: mid —, recvonly / —
  отдаём: дорожки нет; статистики нет
  принимаем: дорожка пришла; кадров 0`,
  );
  expect(formatVideoDiagnostics([])).toBe("Соединений с собеседниками нет.");
});
