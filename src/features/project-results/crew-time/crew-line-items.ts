import type { RecordOf } from '@core/store/record-types';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';

export type LineItem = RecordOf<'time-sheet-line-item'>;
type Plan = RecordOf<'job-production-plan'>;

const MINUTES_PER_HOUR = 60;

/** The filters of the hours. A blank one hides nothing. */
export interface LineItemFilters {
  project?: Maybe<string>;
  status?: Maybe<string>;
  customer?: Maybe<string>;
  planner?: Maybe<string>;
  timeCardApprover?: Maybe<string>;
  hasBreakMinutes?: Maybe<string>;
  timeSheetDuration?: Maybe<string>;
  costCode?: Maybe<string>;
  /** Hides the time of other machines. People's time still shows. */
  equipment?: Maybe<string>;
  /** Hides the time of other people. Machines' time still shows. */
  laborer?: Maybe<string>;
}

/** Returns the plan on which the person or machine worked. */
export function planOf({ timeSheet }: LineItem): Plan | null {
  const subject = timeSheet?.subject;

  return subject?.isA('crew-requirement') ? subject.jobProductionPlan : null;
}

const approversOf = (plan: Maybe<Plan>) =>
  (plan?.jobProductionPlanTimeCardApprovers ?? []).flatMap(({ user }) => user ?? []);

const DURATIONS: Record<string, (hours: number) => boolean> = {
  less_than_4: (hours) => hours < 4,
  '4_to_8': (hours) => hours >= 4 && hours <= 8,
  more_than_8: (hours) => hours > 8,
};

const BREAKS: Record<string, (minutes: Maybe<number>) => boolean> = {
  yes: (minutes) => (minutes ?? 0) > 0,
  no: (minutes) => minutes === 0,
};

function passes(item: LineItem, filters: LineItemFilters): boolean {
  const plan = planOf(item);
  const { code, description } = item.costCode ?? {};
  const { costCode, timeCardApprover } = filters;
  const isChosen = (chosen: Maybe<string>, id: Maybe<string>) => !chosen || chosen === id;

  return (
    isChosen(filters.project, plan?.projectId) &&
    isChosen(filters.status, item.timeSheet?.status) &&
    isChosen(filters.customer, plan?.customerId) &&
    isChosen(filters.planner, plan?.plannerId) &&
    (!timeCardApprover || approversOf(plan).some(({ id }) => id === timeCardApprover)) &&
    (BREAKS[filters.hasBreakMinutes ?? '']?.(item.timeSheet?.breakMinutes) ?? true) &&
    (DURATIONS[filters.timeSheetDuration ?? '']?.(item.durationMinutes / MINUTES_PER_HOUR) ?? true) &&
    (!costCode || containsText(code, costCode) || containsText(description, costCode))
  );
}

/** Separates the hours of machines from those of people. */
function groupedLineItems(items: readonly LineItem[]) {
  const of = (type: 'equipment-requirement' | 'labor-requirement') =>
    items.filter(({ timeSheet }) => timeSheet?.subject?.isA(type));

  return { equipment: of('equipment-requirement'), labor: of('labor-requirement') };
}

export function filteredLineItems(items: readonly LineItem[], filters: LineItemFilters) {
  const { equipment, labor } = groupedLineItems(items.filter((item) => passes(item, filters)));
  const isOf = (id: Maybe<string>) => (item: LineItem) => !id || item.timeSheet?.subjectResource?.id === id;

  return {
    equipment: equipment.filter(isOf(filters.equipment)),
    labor: labor.filter(isOf(filters.laborer)),
  };
}

/** Returns the choices of each filter, taken from the hours themselves. Those of machines come first. */
export function lineItemOptions(items: readonly LineItem[]) {
  const { equipment, labor } = groupedLineItems(items);
  const plans = [...equipment, ...labor].map(planOf);
  const optionsOf = (records: readonly Maybe<{ id: string }>[], labelOf: (index: number) => Maybe<string>) =>
    uniqBy(
      records.flatMap((record, index) =>
        record ? { value: record.id, label: labelOf(index) ?? 'Unnamed' } : [],
      ),
      'value',
    );
  const namesOf = (records: readonly Maybe<{ id: string; name: Maybe<string> }>[]) =>
    optionsOf(records, (index) => records[index]?.name);
  const resourcesOf = (list: readonly LineItem[]) =>
    optionsOf(
      list.map(({ timeSheet }) => timeSheet?.subjectResource),
      (index) => list[index]?.timeSheet?.subjectName,
    );

  return {
    project: namesOf(plans.map((plan) => plan?.project)),
    customer: optionsOf(
      plans.map((plan) => plan?.customer),
      (index) => plans[index]?.customer?.companyName,
    ),
    planner: namesOf(plans.map((plan) => plan?.planner)),
    timeCardApprover: namesOf(plans.flatMap(approversOf)),
    equipment: resourcesOf(equipment),
    laborer: resourcesOf(labor),
  };
}
