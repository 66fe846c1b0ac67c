import { MISSING } from '@lib/values/presence';
import type { ReactNode } from 'react';
import { keepNumbersWhole } from './whole-numbers';

/** Shows a dash in grey if the value is missing. Zero is a value. */
export function OrBlank({ blank = MISSING, children }: { blank?: string; children: ReactNode }) {
  const isBlank = children == null || children === false || children === '' || Number.isNaN(children);

  return isBlank ? <span className="font-normal text-ink-subtle">{blank}</span> : keepNumbersWhole(children);
}
