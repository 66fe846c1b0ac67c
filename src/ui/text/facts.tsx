import { isPresent, type Maybe } from '@lib/values/presence';
import { Fragment } from 'react';

/** Short facts with dots between them. A narrow line breaks between two facts, not within a number or a date. */
export function Facts({ of }: { of: readonly Maybe<string>[] }) {
  return of.filter(isPresent).map((fact, index) => (
    <Fragment key={index}>
      {index > 0 && ' · '}
      <span className="inline-block max-w-full">{fact}</span>
    </Fragment>
  ));
}
