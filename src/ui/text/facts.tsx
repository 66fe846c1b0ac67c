import { isPresent } from '@lib/values/presence';
import type { ReactNode } from 'react';
import { keepNumbersWhole } from './whole-numbers';

/** A line that `joinPresent` has put together with dots wraps as `Facts` do. */
export function wrapAtDots(text: ReactNode): ReactNode {
  return typeof text === 'string' && text.includes(' · ') ? (
    <Facts of={text.split(' · ')} />
  ) : (
    keepNumbersWhole(text)
  );
}

/**
 * Short facts with dots between them. A narrow line breaks between two facts, not within a number or a date.
 * Each dot stands in the gap before its fact, so the one that begins a line falls outside and is clipped.
 * The text itself is not positioned, or it would lie above the hit area of its list row; links and buttons in it do.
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
