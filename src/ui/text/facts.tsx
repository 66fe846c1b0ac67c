import { isPresent, type Maybe } from '@lib/values/presence';
import { Fragment } from 'react';

/** Short facts with dots between them. A narrow line breaks between two facts, not within a number or a date. */
export function Facts({ of }: { of: readonly Maybe<string>[] }) {
  return of.filter(isPresent).map((fact, index, facts) => (
    <Fragment key={index}>
      <span data-fact className="inline-block max-w-full">
        {fact}
        {index < facts.length - 1 && '\u00A0·'}
      </span>{' '}
    </Fragment>
  ));
}
