const ESCAPED: Record<string, string> = {
  "&": "&amp;",
  '"': "&quot;",
  "'": "&#39;",
  "<": "&lt;",
  ">": "&gt;",
};

/**
 * A web page that shows one picture, shrunk if it is wider than the page. The address may come from
 * outside.
 */
export function picturePage(url: string): string {
  const address = url.replace(/[&"'<>]/g, (sign) => ESCAPED[sign] ?? sign);
  return `<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>body{margin:0;background:rgba(0,0,0,.7);text-align:center}img{max-width:100%;height:auto}</style>
</head><body><img src="${address}" alt="Image"></body></html>`;
}
