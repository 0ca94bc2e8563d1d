export { escapeAstroReportHtml as escapeHtml } from "@/contracts/catalogue";

/** A page of the portal's own. Title and body are finished HTML. */
export function htmlPage(title: string, body: string): string {
  return `<!doctype html>
<html lang="ru">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
:root { color-scheme: light dark; --back: #f3eefc; --card: #fff; --text: #180f2c; --quiet: #766591;
  --line: rgba(74, 44, 122, .14); --accent: #d71a80; }
@media (prefers-color-scheme: dark) { :root { --back: #0a0614; --card: #1b0f2e; --text: #f6f1ff;
  --quiet: #b8a9d9; --line: rgba(255, 255, 255, .12); --accent: #ff3e9e; } }
* { box-sizing: border-box; }
body { margin: 0; min-height: 100vh; padding: 24px 16px; background: var(--back); color: var(--text);
  font: 16px/1.4 system-ui, sans-serif; }
main { max-width: 440px; margin: 0 auto; padding: 24px 16px; background: var(--card);
  border: 1px solid var(--line); border-radius: 16px; }
h1 { margin: 0 0 4px; padding: 0 8px; font-size: 22px; }
p { margin: 0 0 16px; padding: 0 8px; color: var(--quiet); overflow-wrap: anywhere; }
button { display: flex; align-items: center; gap: 12px; width: 100%; min-height: 56px; padding: 8px;
  border: 0; border-radius: 12px; background: none; color: inherit; font: inherit; text-align: start; cursor: pointer; }
button:hover, button:focus-visible { background: var(--back); }
button img, button i { flex: none; width: 40px; height: 40px; border-radius: 50%; }
button i { display: grid; place-items: center; background: var(--line); font-style: normal; }
button span { min-width: 0; overflow-wrap: anywhere; }
button small { display: block; color: var(--quiet); }
button.plain { justify-content: center; margin-top: 12px; border: 1px solid var(--line); color: var(--accent); }
</style>
</head>
<body><main>${body}</main></body>
</html>`;
}
