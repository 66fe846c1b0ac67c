import { isPresent } from '@lib/values/presence';
import type { ReactNode } from 'react';
import { keepNumbersWhole } from './whole-numbers';

/** Lets a text with dots, as `joinPresent` makes it, wrap like `Facts`. */
export function wrapAtDots(text: ReactNode): ReactNode {
  return typeof text === 'string' && text.includes(' · ') ? (
    <Facts of={text.split(' · ')} />
  ) : (
    keepNumbersWhole(text)
  );
}

/**
 * Shows short facts with dots between them. A narrow line breaks only between two facts. Each dot stands in the gap before its
 * fact. If the fact begins a line, the dot is outside the box, and is cut off. The text has no `position`, because it would then
 * cover the link of its list row. Only links and buttons in it have one.
 */
export function Facts({ of }: { of: readonly ReactNode[] }) {
  return (
    <span className="flex flex-wrap gap-x-3 overflow-x-clip [&_:is(a,button)]:relative">
      {of
        .filter((fact) => fact !== false && isPresent(fact))
        .map((fact, index) => (
          <span key={index} className="min-w-0">
            {index > 0 && <span className="-ml-3 inline-block w-3 text-center"> · </span>}
            {keepNumbersWhole(fact)}
          </span>
        ))}
    </span>
  );
}
