import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type {
  ScheduleChangeEntry,
  TimeKind,
} from '@records/plans/changes/job-production-plan-schedule-change';

export type ChangeKind = TimeKind | 'shifts_only' | 'advanced';

export const TIME_KINDS: readonly { value: TimeKind; label: string }[] = [
  { value: 'both', label: 'Material And Job Site' },
  { value: 'material_site', label: 'Material Site (Only)' },
  { value: 'job_site', label: 'Job Site (Only)' },
];

export function kindsOffered(
  requiresMaterials: boolean,
  overseesBranch: boolean,
): { value: ChangeKind; label: string }[] {
  return [
    ...TIME_KINDS.filter(({ value }) => requiresMaterials || value === 'both'),
    ...(requiresMaterials ? [{ value: 'shifts_only' as const, label: 'Shifts Only' }] : []),
    ...(overseesBranch ? [{ value: 'advanced' as const, label: 'Advanced' }] : []),
  ];
}

export interface ChangeStep {
  timeKind: TimeKind;
  offsetSeconds: number;
}

export interface SkipChoices {
  skipUpdateShifts: boolean;
  skipUpdateCrewRequirements: boolean;
}

/** The server takes a plan off its lineup when the plan moves to another day. */
export const LEAVES_LINEUP =
  'The plan leaves its lineup, and must be added to one again before its trucks are dispatched.';

/** Returns the steps that move the two starts, in the order in which they must be made. */
export function stepsFor(kind: TimeKind, materialSiteOffset: number, jobSiteOffset: number): ChangeStep[] {
  const steps: ChangeStep[] = [
    { timeKind: 'material_site', offsetSeconds: materialSiteOffset },
    { timeKind: 'job_site', offsetSeconds: jobSiteOffset },
  ];

  if (kind !== 'both') return steps.filter(({ timeKind }) => timeKind === kind);
  if (materialSiteOffset === jobSiteOffset) return [{ timeKind: 'both', offsetSeconds: jobSiteOffset }];

  return steps.filter(({ offsetSeconds }) => offsetSeconds !== 0);
}

export function successMessage({ skipUpdateShifts, skipUpdateCrewRequirements }: SkipChoices): string {
  const moved = [
    ...(skipUpdateShifts ? [] : ['trucker shifts']),
    ...(skipUpdateCrewRequirements ? [] : ['crew requirements']),
  ];

  return `The schedule was changed${moved.length > 0 ? ` (including all related ${moved.join(' and ')})` : ''}`;
}

const CLASS_ORDER = ['JobProductionPlan', 'LaborRequirement', 'EquipmentRequirement', 'JobScheduleShift'];

/** Groups equal changes into one row, such as "3 trucker shifts", and sorts the rows by the new time. */
export function processedScheduleChanges(entries: readonly ScheduleChangeEntry[]) {
  const timeOf = (instant: string | null) => (instant ? Date.parse(instant) : Infinity);
  const ordered = sortBy(
    entries,
    (entry) => CLASS_ORDER.indexOf(entry.class_name ?? ''),
    (entry) => timeOf(entry.before),
  );
  const groups = groupToMap(ordered, (entry) =>
    [entry.class_name, entry.attribute, entry.via, entry.before, entry.after].join('|'),
  );

  const rows = [...groups].map(([key, group]) => ({ key, entry: group[0], count: group.length }));
  return sortBy(rows, ({ entry }) => timeOf(entry.after));
}
