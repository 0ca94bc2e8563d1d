/*
 * Paints a member's photos: the person before hills, the sea, a town, a garden or a room, or now
 * and then a flower alone. The choices come from sequences seeded by key and photo number, so the
 * same arguments give the same picture. Each scene function takes its numbers up front and returns
 * a painter that depends on x and y alone. The order of the next() calls is therefore part of the
 * result: one call more or less changes all that is drawn from the sequence after it.
 */
import { CLOTHES, ellipse, hills, lookOf, mix, numbersFrom, paintPerson, pick } from "./pictures";
import { type Color, drawPng, type Painter } from "./png";

type Person = { key: string; longHair: boolean };
type Next = () => number;

const PLACES = [seaside, town, garden, room];
/** Every so many photos shows a flower alone. */
const FLOWER_SHARE = 0.1;

/** The member with this face in ever other places, clothes and distances, three wide to four high. */
export function memberPhoto({ key, longHair }: Person, number: number, width: number): Buffer {
  const height = Math.round((width * 4) / 3);
  const next = numbersFrom(`${key} photo ${number}`);
  // Photo 1 is never a flower, and it spends no number here because the first test already fails.
  if (number > 1 && next() < FLOWER_SHARE) return drawPng(width, height, flower(next));

  const place = next();
  // A quarter of the range goes to hills, which has its own seed and takes nothing from next. The
  // rest is stretched back to 0 to 1 for the four places: 0.7 becomes 0.6, which picks index 2,
  // the garden.
  const paintPlace =
    place < 0.25 ? hills(`${key} ${number}`, width, height) : pick(PLACES, (place - 0.25) / 0.75)(next);
  // Skin and hair come from the key alone, as in portrait, so the person stays recognisable; only
  // the clothes change with the photo.
  const look = { ...lookOf(key, longHair), clothes: pick(CLOTHES, next()) };
  // The cover shows the face, others may be taken from afar.
  const size = number === 1 ? 0.95 + 0.25 * next() : 0.4 + 0.7 * next();
  // The smaller the person, the further from the centre they may stand: size 0.4 allows 0.25 to
  // either side, and from 0.9 on they stay in the middle.
  const middle = 0.5 + (next() - 0.5) * Math.max(0, 0.9 - size);
  const face = 0.34 + 0.12 * next();
  return drawPng(width, height, (x, y) => {
    const behind = paintPlace(x, y);
    // Turns a point of the photo into one of paintPerson's square: x at middle gives 0.5 and y at
    // face gives 0.45, the centre of the face there. The 4 / 3 makes up for the photo's height, or
    // faces would be stretched.
    const across = (x - middle) / size + 0.5;
    const down = ((y - face) * 4) / 3 / size + 0.45;
    // The person lies within these bounds, so beyond them the painting can be skipped. There is no
    // lower bound, since the body runs on to the bottom edge.
    return across < 0.05 || across > 0.95 || down < 0.1 ? behind : paintPerson(behind, across, down, look);
  });
}

function seaside(next: Next): Painter {
  const [sky, glow] = pick<[Color, Color]>(
    [
      [
        [120, 190, 235],
        [240, 248, 250],
      ],
      [
        [120, 84, 160],
        [255, 178, 120],
      ],
      [
        [250, 150, 120],
        [255, 226, 170],
      ],
    ],
    next(),
  );
  const sun = 0.15 + 0.7 * next();
  const horizon = 0.42 + 0.12 * next();
  return (x, y) => {
    if (y < horizon) {
      // The two radii of the sun differ so that it looks round in a photo three wide to four high:
      // 0.075 × 3 is about 0.056 × 4.
      return mix(
        mix(sky, glow, y / horizon),
        [255, 250, 225],
        ellipse(x, y, sun, horizon - 0.09, 0.075, 0.056),
      );
    }
    const depth = (y - horizon) / (1 - horizon);
    // The square root packs the waves closely at the horizon and widens them towards the viewer.
    const wave = 0.5 + 0.5 * Math.sin(180 * Math.sqrt(depth) + 5 * Math.sin(x * 9));
    // The sun's reflection, broken up by the waves; it reaches 0.05 to each side at the horizon
    // and widens with depth.
    const path = Math.max(0, 1 - Math.abs(x - sun) / (0.05 + 0.2 * depth)) * wave * 0.7;
    const water = mix(mix(glow, [38, 110, 140], 0.45 + 0.5 * depth), [255, 255, 255], 0.07 * wave);
    return depth > 0.72 ? mix([236, 208, 160], [212, 176, 126], (depth - 0.72) * 3) : mix(water, glow, path);
  };
}

function town(next: Next): Painter {
  const sky: Color = pick(
    [
      [44, 44, 92],
      [92, 60, 110],
      [30, 66, 104],
    ],
    next(),
  );
  const houses = Array.from({ length: 7 }, () => ({
    top: 0.2 + 0.35 * next(),
    shade: 0.1 + 0.18 * next(),
    lit: 3 + Math.floor(next() * 4),
  }));
  return (x, y) => {
    const index = Math.min(houses.length - 1, Math.floor(x * houses.length));
    const house = houses[index];
    if (!house || y < house.top) return mix(sky, [255, 170, 130], Math.max(0, y * 1.1));
    // Three columns of windows for each house, with rows counted down from its roof: x 0.5 falls
    // in house 3 at column 1.5.
    const [column, row] = [(x * houses.length - index) * 3, (y - house.top) * 26];
    const isWindow = column % 1 > 0.3 && column % 1 < 0.75 && row % 1 > 0.3 && row % 1 < 0.8;
    // Worked out from whole column, row and house, so all points of one window agree. With lit 4,
    // house 1, column 1 and row 2 give 5 + 6 + 1 = 12, which divides by 4: lit.
    const isLit = (Math.floor(column) * 5 + Math.floor(row) * 3 + index) % house.lit === 0;
    const wall = mix(sky, [20, 16, 34], 0.35 + house.shade);
    return isWindow ? mix(wall, isLit ? [255, 214, 130] : [90, 100, 140], isLit ? 0.95 : 0.35) : wall;
  };
}

function garden(next: Next): Painter {
  const petals: Color[] = [
    [244, 120, 160],
    [255, 206, 92],
    [250, 246, 240],
    [180, 130, 220],
  ];
  const blossoms = Array.from({ length: 16 }, () => ({
    x: next(),
    y: 0.1 + 0.9 * next(),
    size: 0.025 + 0.05 * next(),
    color: pick(petals, next()),
  }));
  return (x, y) => {
    const leaves = 0.5 + 0.25 * Math.sin(x * 31 + 4 * Math.sin(y * 17)) + 0.25 * Math.sin(y * 37 + x * 11);
    let color = mix(mix([196, 224, 150], [70, 128, 82], y), [40, 92, 62], 0.3 * leaves);
    for (const blossom of blossoms) {
      // The largest blossom reaches 0.075 across and 0.056 down, so this skips only those that
      // can't touch the point.
      if (Math.abs(x - blossom.x) > 0.09 || Math.abs(y - blossom.y) > 0.07) continue;
      const rim = ellipse(x, y, blossom.x, blossom.y, blossom.size, blossom.size * 0.75);
      color = mix(color, blossom.color, 0.85 * rim);
    }
    return color;
  };
}

function room(next: Next): Painter {
  const wall: Color = pick(
    [
      [238, 214, 190],
      [206, 222, 214],
      [226, 206, 226],
      [246, 226, 170],
    ],
    next(),
  );
  const left = next() < 0.5 ? 0.06 : 0.6;
  return (x, y) => {
    // Position within the window of the room, 0 to 1 from edge to edge; anything outside that
    // range is wall or floor.
    const [across, down] = [(x - left) / 0.34, (y - 0.08) / 0.36];
    const light = mix(wall, [120, 84, 70], 0.1 + 0.28 * y + 0.1 * Math.abs(x - left - 0.17));
    if (across < 0 || across > 1 || down < 0 || down > 1)
      return y > 0.86 ? mix(light, [110, 70, 50], 0.6) : light;
    const isFrame =
      Math.min(across, 1 - across) < 0.07 || Math.min(down, 1 - down) < 0.06 || Math.abs(across - 0.5) < 0.03;
    return isFrame ? [252, 248, 240] : mix([150, 204, 240], [236, 246, 220], down);
  };
}

function flower(next: Next): Painter {
  const petals = 5 + Math.floor(next() * 4);
  const color = pick(CLOTHES, next());
  const turn = next() * 6;
  return (x, y) => {
    const [across, down] = [x - 0.5, ((y - 0.5) * 4) / 3];
    const distance = Math.hypot(across, down);
    const angle = Math.atan2(down, across) + turn;
    // The cosine swings the rim between 0.18 and 0.42, once for each petal. As petals is a whole
    // number, the jump of atan2 from π to -π leaves no seam.
    const edge = 0.3 + 0.12 * Math.cos(angle * petals);
    const ground = mix([70, 120, 84], [30, 66, 52], distance);
    if (distance < 0.09) return mix([255, 214, 92], [214, 140, 40], distance * 9);
    const petal = mix(mix(color, [255, 255, 255], 0.45), color, Math.min(1, distance * 2.4));
    return mix(ground, petal, Math.min(1, Math.max(0, (edge - distance) * 120)));
  };
}
