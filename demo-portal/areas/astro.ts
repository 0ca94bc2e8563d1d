/*
 * Answers with an astrology day for members who have one on record, and serves a small page that
 * puts one there. The text and numbers come from one constant; the map of days holds who has been
 * given it. The app reads an entry through GET /astro/today, and POST /astro writes one, so the
 * same member's next request finds a day instead of a 404.
 */
import type { AstroToday } from "@/astro/astro-api";
import { resolveDisplayName } from "@/contracts/catalogue";

import type { StoredMember } from "../members";
import type { Portal } from "../portal";
import { type Exchange, page, redirect } from "../server/exchange";
import { escapeHtml, htmlPage } from "../server/html";
import { PortalError } from "../server/portal-error";

const DAY: AstroToday = {
  moonRashi: 2,
  moonNakshatra: 4,
  moonBhava: 5,
  currentMahadasha: { lord: "jupiter" },
  currentAntardasha: { lord: "venus" },
  interpretation: { stage: "house_sign_nakshatra" },
  text: "Луна в Рохини располагает к спокойной работе руками: пеките, шейте, сажайте. Важный разговор лучше начать с благодарности, а вечер оставить для близких и музыки.",
};

/** Works out a member's day from the birth data, which members give on the site. */
export function astroArea(
  portal: Portal,
  signedInByCookie: (exchange: Exchange) => StoredMember | null,
): void {
  const { routes, members } = portal;
  let days = new Map<string, AstroToday>();
  portal.onSeed(({ kind }) => {
    // Ivan's day has the numbers but a null interpretation and no text, so a full seed gives both
    // shapes of the answer.
    const dayWithoutText = { ...DAY, interpretation: null, text: "" };
    days =
      kind === "full"
        ? new Map([
            ["anna", DAY],
            ["ivan", dayWithoutText],
          ])
        : new Map();
  });

  routes.member("GET /astro/today", (_exchange, { id }) => {
    const day = days.get(id);
    if (!day) throw new PortalError(404, "Нет данных рождения");
    return day;
  });

  routes.page("GET /astro", (exchange) => {
    const member = signedInByCookie(exchange);
    // A signed-in visitor is offered only themselves; without a sign-in, the members whose purpose
    // isn't null are listed. Whoever has a day already drops out.
    const missing = (member ? [member] : members.all().filter(({ purpose }) => purpose !== null)).filter(
      ({ id }) => !days.has(id),
    );
    const buttons = missing.map(
      (one) =>
        `<button name="member" value="${escapeHtml(one.id)}"><span>${escapeHtml(resolveDisplayName(one))}<small>Заполнить дату, время и место рождения</small></span></button>`,
    );
    const body = buttons.length > 0 ? buttons.join("") : "<p>Данные рождения заполнены.</p>";
    return page(htmlPage("Астрология", `<h1>Астрология</h1><form method="post">${body}</form>`));
  });

  routes.page("POST /astro", ({ body }) => {
    const id = new URLSearchParams(body.toString("utf8")).get("member") ?? "";
    // An id that no member has changes nothing, and the browser still goes back to the list.
    if (members.find(id)) days.set(id, DAY);
    return redirect("/astro");
  });
}
