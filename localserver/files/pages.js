// Shows a page in the language that its address ends in, "#de", else in that of the browser.
function show() {
  const own = navigator.language.startsWith("de") ? "de" : "en";
  document.documentElement.lang = ["de", "en"].find(one => location.hash === "#" + one) || own;
}
addEventListener("hashchange", show);
show();
