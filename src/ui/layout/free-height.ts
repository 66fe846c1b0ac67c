/** The height from an element's top down to just above the tab bar, with the page scrolled to its top. */
export function heightBelow(element: Element): number {
  const tabBarHeight = document.getElementById('tab-bar')?.getBoundingClientRect().height ?? 0;
  const top = element.getBoundingClientRect().top + window.scrollY;

  return window.innerHeight - Math.trunc(top + tabBarHeight + 15);
}
