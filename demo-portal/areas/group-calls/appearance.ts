import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";

import type { MediaStreamTrack, RTCPeerConnection } from "werift";

import { numbersFrom } from "../../media/pictures";
import { melody } from "../../media/sound";
import type { Werift } from "../calls/portal-peer";

/** G.711, as telephones speak it: every device knows it, and it takes no encoder. */
const SOUND_RATE = 8000;
const SOUND_PACKET_MS = 20;
const SOUND_PACKET = (SOUND_RATE / 1000) * SOUND_PACKET_MS;
const PHRASE_SECONDS = 3;
const LONGEST_SILENCE_SECONDS = 6;

const PICTURE_RATE = 90_000;
const PICTURE_MS = 500;
const PICTURE_PACKET = 1100;

type Appearance = { muted: boolean; picture: Buffer | null };

/** Says a phrase again and again, in a voice of the member's own. `now` tells what else there is to see and hear. */
export function appear(
  connection: RTCPeerConnection,
  werift: Werift,
  userId: string,
  now: () => Appearance,
): void {
  const stream = new werift.MediaStream();
  const add = (kind: "audio" | "video") => {
    const track = new werift.MediaStreamTrack({ kind });
    stream.addTrack(track);
    connection.addTransceiver(track, { streams: [stream] });
    return new Packets(track, werift);
  };
  const [sound, pictures] = [add("audio"), add("video")];
  const phrase = voiceOf(userId);
  const startedAt = Date.now();
  let shownAt = 0;
  let said = 0;

  const timer = setInterval(() => {
    if (connection.signalingState === "closed") {
      clearInterval(timer);
      return;
    }
    const passedMs = Date.now() - startedAt;
    const { muted, picture } = now();
    for (; said * SOUND_PACKET_MS < passedMs; said += 1) {
      const from = (said * SOUND_PACKET) % phrase.length;
      const part = muted ? SILENCE : phrase.subarray(from, from + SOUND_PACKET);
      sound.write(part, said * SOUND_PACKET, said === 0);
    }
    if (passedMs < shownAt + PICTURE_MS) return;
    shownAt = passedMs;
    if (picture) writePicture(pictures, picture, (passedMs * PICTURE_RATE) / 1000);
  }, SOUND_PACKET_MS);
}

const frames = new Map<string, Buffer | null>();

/** A still picture of a member's camera or screen, as one frame of a film; null where there is none. */
export function filmed(name: string): Buffer | null {
  const known = frames.get(name);
  if (known !== undefined) return known;
  const path = join(__dirname, "..", "..", "media", "filmed", `${name}.webp`);
  const frame = existsSync(path) ? frameOf(readFileSync(path)) : null;
  frames.set(name, frame);
  return frame;
}

/** Such a file holds one frame of VP8 behind 20 bytes, the last four of which tell its length. */
function frameOf(file: Buffer): Buffer {
  return file.subarray(20, 20 + file.readUInt32LE(16));
}

/** The first byte of each part says whether the frame begins with it. */
function writePicture(pictures: Packets, frame: Buffer, time: number): void {
  for (let from = 0; from < frame.length; from += PICTURE_PACKET) {
    const part = Buffer.concat([
      Buffer.from([from === 0 ? 0x10 : 0]),
      frame.subarray(from, from + PICTURE_PACKET),
    ]);
    pictures.write(part, time, from + PICTURE_PACKET >= frame.length);
  }
}

/** Each member pauses for as long as they like, so that they don't all speak at once. */
function voiceOf(userId: string): Buffer {
  const silence = Math.ceil(numbersFrom(userId)() * LONGEST_SILENCE_SECONDS);
  const samples = melody(`voice of ${userId}`, PHRASE_SECONDS, SOUND_RATE);
  return Buffer.concat([Buffer.from(samples.map(muLaw)), Buffer.alloc(silence * SOUND_RATE, muLaw(0))]);
}

/** The logarithm of a sample's strength in eight steps of sixteen, and its sign. */
function muLaw(sample: number): number {
  const sign = sample < 0 ? 0x80 : 0;
  const strength = Math.min(Math.abs(sample), 32_635) + 132;
  const step = 24 - Math.clz32(strength);
  return ~(sign | (step << 4) | ((strength >> (step + 3)) & 0x0f)) & 0xff;
}

const SILENCE = Buffer.alloc(SOUND_PACKET, muLaw(0));

class Packets {
  private sequenceNumber = 0;

  constructor(
    private readonly track: MediaStreamTrack,
    private readonly werift: Werift,
  ) {}

  write(payload: Buffer, time: number, marker: boolean): void {
    const { RtpHeader, RtpPacket } = this.werift;
    const header = new RtpHeader({
      sequenceNumber: this.sequenceNumber,
      timestamp: Math.round(time) >>> 0,
      marker,
    });
    this.sequenceNumber = (this.sequenceNumber + 1) & 0xffff;
    this.track.writeRtp(new RtpPacket(header, payload));
  }
}
