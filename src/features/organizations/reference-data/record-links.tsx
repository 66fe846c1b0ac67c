import type { ParamName, RouteName } from '@core/router/route-name';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { TextLink } from '@ui/navigation/text-link';
import { Fragment, type ReactNode } from 'react';

type Named = { id: string; name: Maybe<string> };

/** Returns links to related records, by name. Returns nothing if there are none, so that the page shows a dash. */
export function recordLinks(
  related: Maybe<Named> | readonly Named[],
  to: RouteName,
  param: ParamName,
): ReactNode {
  const records = sortBy([related ?? []].flat(), 'name');
  if (records.length === 0) return null;

  return records.map(({ id, name }, index) => (
    <Fragment key={id}>
      {index > 0 && ', '}
      <TextLink to={to} params={{ [param]: id }}>
        {name}
      </TextLink>
    </Fragment>
  ));
}
