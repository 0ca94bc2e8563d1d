/**
 * Styles a page of headed sections and tables for screen and A4 print. On screen a wide table
 * scrolls inside its section; paper cannot scroll, so print makes the overflow visible and shrinks
 * text and padding instead. Print also hides the toolbar, repeats table heads on each page and
 * keeps rows whole. Paragraphs keep their typed line breaks.
 */
export const ASTRO_REPORT_STYLE = `
*{box-sizing:border-box}
body{max-width:1100px;margin:0 auto;padding:24px 16px;background:#fff;color:#222;font:14px/1.45 system-ui,sans-serif}
h1{margin:0 0 4px;font-size:24px;overflow-wrap:anywhere}
h2{margin:28px 0 8px;font-size:18px}
h3{margin:16px 0 8px;font-size:15px}
p{margin:8px 0;white-space:pre-wrap;overflow-wrap:anywhere}
section{overflow-x:auto}
table{width:100%;border-collapse:collapse;font-size:12px}
th,td{padding:5px 7px;border:1px solid #bbb;text-align:left;vertical-align:top}
td{overflow-wrap:anywhere}
th{background:#eee}
button{min-height:44px;padding:8px 16px;border:1px solid #999;border-radius:8px;background:#f5f5f5;color:inherit;font:inherit;cursor:pointer}
.toolbar{margin-bottom:24px}
.caption,footer{color:#555;font-size:12px}
.notes{padding-left:12px;border-left:3px solid #999}
footer{margin-top:32px;overflow-wrap:anywhere}
@page{size:A4;margin:14mm}
@media print{
body{max-width:none;padding:0;font-size:10pt}
table{font-size:8pt}
th,td{padding:3px 2px;overflow-wrap:anywhere}
th{print-color-adjust:exact;-webkit-print-color-adjust:exact}
section{overflow:visible}
.toolbar{display:none}
thead{display:table-header-group}
tr{break-inside:avoid}
h2,h3{break-after:avoid}
}`;
