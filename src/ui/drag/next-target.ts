type Direction = 'left' | 'right' | 'up' | 'down';

export type TargetStep = Direction | 'previous' | 'next';

/** Two neighbours share a thin line. */
const MAX_OVERLAP_PX = 2;

/**
 * Returns the next target after a key. "Next" and "previous" go through all targets in reading order. An arrow goes to the
 * nearest target in its direction. At the end of a row, it goes to the next row.
 */
export function nextTarget(
  targets: readonly Element[],
  from: Element,
  step: TargetStep,
): Element | undefined {
  const inOrder = targets.toSorted((first, second) => (follows(second, first) ? -1 : 1));

  if (step === 'next') return neighbourInOrder(inOrder, from, 1) ?? inOrder[0];
  if (step === 'previous') return neighbourInOrder(inOrder, from, -1) ?? inOrder.at(-1);

  const all = new Set(targets);
  const outermost = inOrder.filter(({ parentElement }) => !liesIn(all, parentElement));
  const around = outermost.find((target) => target.contains(from));
  const origin = (around ?? from).getBoundingClientRect();

  const ahead = outermost
    .filter((target) => target !== around)
    .map((target) => ({ target, ...gapsBetween(origin, target.getBoundingClientRect(), step) }))
    .filter(({ along }) => along >= -MAX_OVERLAP_PX)
    .toSorted(
      (first, second) => Math.hypot(first.along, first.across) - Math.hypot(second.along, second.across),
    );

  const inLine = ahead.find(({ across }) => across === 0);
  if (inLine) return inLine.target;

  if (around && step === 'right') return neighbourInOrder(outermost, around, 1);
  if (around && step === 'left') return neighbourInOrder(outermost, around, -1);

  return ahead[0]?.target;
}

/** Returns how far ahead a box begins, and how far it lies to the side. A box straight ahead has 0 to the side. */
function gapsBetween(from: DOMRect, to: DOMRect, direction: Direction): { along: number; across: number } {
  const gaps = {
    left: from.left - to.right,
    right: to.left - from.right,
    up: from.top - to.bottom,
    down: to.top - from.bottom,
  };
  const sideways =
    direction === 'left' || direction === 'right' ? [gaps.up, gaps.down] : [gaps.left, gaps.right];

  return { along: gaps[direction], across: Math.max(0, Math.max(...sideways) + MAX_OVERLAP_PX) };
}

function neighbourInOrder(inOrder: readonly Element[], from: Element, by: 1 | -1): Element | undefined {
  return by > 0
    ? inOrder.find((target) => follows(target, from))
    : inOrder.findLast((target) => follows(from, target));
}

function follows(element: Element, other: Element): boolean {
  return !!(other.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING);
}

function liesIn(containers: ReadonlySet<Element>, element: Element | null): boolean {
  return !!element && (containers.has(element) || liesIn(containers, element.parentElement));
}
