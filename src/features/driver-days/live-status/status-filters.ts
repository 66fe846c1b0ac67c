import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { StatusShift } from './records/status-shift';

export interface Choice {
  id: string;
  companyName?: Maybe<string>;
  displayName?: Maybe<string>;
  name?: Maybe<string>;
  /** Links from other pages may hold this instead of an id. It finds all materials with the same base. */
  baseQualifiedName?: Maybe<string>;
}

interface FilterKind {
  label: string;
  /** Returns the values of a shift that the filter offers. The filter finds the shift by the same values. */
  of: (shift: StatusShift) => readonly Maybe<Choice>[];
}

/** The board's filters, by the query parameter that holds the chosen ids. */
export const FILTER_KINDS = {
  truckers: { label: 'Trucker', of: (shift) => [shift.truckerShiftSet?.trucker] },
  customers: { label: 'Customer', of: (shift) => [shift.jobScheduleShift?.customer] },
  jobSites: { label: 'Job Site', of: (shift) => [shift.jobScheduleShift?.jobSite] },
  businessUnits: { label: 'Business Unit', of: (shift) => [shift.jobProductionPlan?.businessUnit] },
  materialTypes: { label: 'Material Type', of: (shift) => shift.job?.materialTypes ?? [] },
  materialSites: { label: 'Material Site', of: (shift) => shift.job?.materialSites ?? [] },
} as const satisfies Record<string, FilterKind>;

export type FilterName = keyof typeof FILTER_KINDS;
export const FILTER_NAMES = Object.keys(FILTER_KINDS) as FilterName[];

export const labelOfChoice = ({ companyName, displayName, name }: Choice) =>
  companyName ?? displayName ?? name ?? '';

export function choicesOf(shifts: readonly StatusShift[], name: FilterName): Choice[] {
  const { of }: FilterKind = FILTER_KINDS[name];

  return sortBy(
    uniqBy(
      shifts.flatMap((shift) => compact(of(shift))),
      'id',
    ),
    labelOfChoice,
  );
}

interface Filters {
  selectedIds: (name: FilterName) => readonly string[];
  choicesOf: (name: FilterName) => readonly Choice[];
  time: Maybe<string>;
}

/** If every choice of a filter is chosen, the filter has no effect. So shifts without any value show too. */
export function filterShifts(shifts: readonly StatusShift[], filters: Filters): readonly StatusShift[] {
  const kept = FILTER_NAMES.reduce((left, name) => {
    const ids = filters.selectedIds(name);
    if (ids.length === 0 || filters.choicesOf(name).every(({ id }) => ids.includes(id))) return left;

    const { of }: FilterKind = FILTER_KINDS[name];
    const isChosen = (choice: Maybe<Choice>) =>
      choice && (ids.includes(choice.id) || ids.includes(choice.baseQualifiedName ?? ''));

    return left.filter((shift) => of(shift).some(isChosen));
  }, shifts);

  if (filters.time === 'night') return kept.filter((shift) => shift.truckerShiftSet?.isNightDriverDay);

  return filters.time === 'day' ? kept.filter((shift) => shift.truckerShiftSet?.isDayDriverDay) : kept;
}
