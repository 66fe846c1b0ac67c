const FIXED_BARS = ['#tab-bar', '#title-bar', '.page-header', '.ui-table-header-title'];

function outerHeightOf(element: Element): number {
  const { marginTop, marginBottom } = getComputedStyle(element);

  return (
    element.getBoundingClientRect().height + (parseFloat(marginTop) || 0) + (parseFloat(marginBottom) || 0)
  );
}

/** Returns the window's height, less that of the fixed bars and of all elements that match `subtractSelectors`. */
export function freeHeight(subtractSelectors: readonly string[] = []): number {
  const bars = document.querySelectorAll([...FIXED_BARS, ...subtractSelectors].join(','));

  return Math.floor([...bars].reduce((height, bar) => height - outerHeightOf(bar), window.innerHeight));
}
