import { workedIn } from "./compare-costs";
import { milliseconds, type Figure } from "./figures";

import { TestApp } from "@/e2e/test-app";

const POSTS = 1000;
/** In points; some 60 frames a second make it a quick swipe. */
const STEP = 60;
/** A frame that comes later than this has left another one out. */
const LATE_MS = 25;
const LIMIT_MS = 300_000;

/** Scrolls from the first post to the last, as pages load on the way. */
export async function measure(): Promise<Figure[]> {
  const app = await TestApp.start({ posts: POSTS });
  const page = await app.openMember("anna", { path: "/blog" });
  await page.getByText("Праздник урожая в Казани").waitFor();
  page.setDefaultTimeout(LIMIT_MS);
  const workedMs = await workedIn(page);
  const before = await workedMs();
  const { frames, dropped, mostCards } = await page.evaluate(scrollThrough, { step: STEP, lateMs: LATE_MS });
  const work = (await workedMs()) - before;
  await app.close();
  return [
    { what: `Scrolling through ${POSTS} posts`, value: `${dropped} of ${frames} frames dropped` },
    // A busy machine drops frames as well; this is the page's own part.
    { what: "Work for each frame", value: milliseconds(work / frames) },
    { what: "Posts drawn at once, at most", value: String(mostCards) },
  ];
}

type Seen = { frames: number; dropped: number; mostCards: number };

/** Runs in the page, one step a frame. */
function scrollThrough({ step, lateMs }: { step: number; lateMs: number }): Promise<Seen> {
  const list = Array.from(document.querySelectorAll("div")).findLast(
    ({ scrollHeight, clientHeight }) => clientHeight > 500 && scrollHeight > 2 * clientHeight,
  );
  if (!list) throw new Error("The feed can't be scrolled");
  return new Promise((resolve) => {
    const seen = { frames: 0, dropped: 0, mostCards: 0 };
    const scroller = {
      last: performance.now(),
      move(now: number) {
        const gap = now - scroller.last;
        scroller.last = now;
        seen.frames += 1;
        if (gap > lateMs) seen.dropped += Math.round((gap * 60) / 1000) - 1;
        if (seen.frames % 30 === 0) {
          const cards = list.querySelectorAll('[aria-label="Копировать"]').length;
          seen.mostCards = Math.max(seen.mostCards, cards);
          if (/Это все\sпосты/.test(list.textContent)) return resolve(seen);
        }
        list.scrollTop += step;
        requestAnimationFrame(scroller.move);
      },
    };
    requestAnimationFrame(scroller.move);
  });
}
