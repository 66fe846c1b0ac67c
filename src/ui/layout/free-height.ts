const FIXED_BARS = ['#tab-bar', '#title-bar', '.page-header', '.ui-table-header-title'];

function outerHeightOf(element: Element): number {
  const { marginTop, marginBottom } = getComputedStyle(element);

  return (
    element.getBoundingClientRect().height + (parseFloat(marginTop) || 0) + (parseFloat(marginBottom) || 0)
  );
}

/**
 * The height of the window less the fixed bars and whatever else `subtractSelectors` match.
 * @public
 */
export function freeHeight(subtractSelectors: readonly string[] = []): number {
  const bars = document.querySelectorAll([...FIXED_BARS, ...subtractSelectors].join(','));

  return Math.floor([...bars].reduce((height, bar) => height - outerHeightOf(bar), window.innerHeight));
}

/** The height from an element's top down to just above the tab bar, with the page scrolled to its top. */
export function heightBelow(element: Element): number {
  const tabBarHeight = document.getElementById('tab-bar')?.getBoundingClientRect().height ?? 0;
  const top = element.getBoundingClientRect().top + window.scrollY;

  return window.innerHeight - Math.trunc(top + tabBarHeight + 15);
}
