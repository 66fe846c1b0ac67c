/** Returns the height between an element's top and the tab bar, for a page that is scrolled to its top. */
export function heightBelow(element: Element): number {
  const tabBarHeight = document.getElementById('tab-bar')?.getBoundingClientRect().height ?? 0;
  const top = element.getBoundingClientRect().top + window.scrollY;

  return window.innerHeight - Math.trunc(top + tabBarHeight + 15);
}
