import { yesNo } from '@lib/labels/value-labels';
import { humanize } from '@lib/text/casing';
import type { ReactNode } from 'react';

/** A value whose shape only the server knows, as labelled text. */
export function ServerValue({ value }: { value: unknown }): ReactNode {
  if (typeof value === 'boolean') return yesNo(value);
  if (typeof value === 'string' || typeof value === 'number') return value;
  if (!value || typeof value !== 'object') return null;

  return (
    <ul className="grid gap-1 wrap-anywhere">
      {Object.entries(value).map(([key, each]) => (
        <li key={key}>
          {!Array.isArray(value) && <span className="text-ink-muted">{humanize(key)}: </span>}
          <ServerValue value={each} />
        </li>
      ))}
    </ul>
  );
}
