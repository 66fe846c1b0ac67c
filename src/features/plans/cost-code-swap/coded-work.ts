import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { acceptedShiftsFilter } from '@features/plans/summary/accepted-shifts-filter';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { compact } from '@lib/values/presence';
import type { CostCodeAllocation } from '@records/cost-codes/cost-code-allocation';
import { type Swap, swappedDetails } from './swapped-details';

type Plan = RecordOf<'job-production-plan'>;

/** A segment, a material, a time card or a ticket that is booked to cost codes. */
export interface CodedWork {
  key: string;
  group: 'Segments' | 'Materials' | 'Time cards' | 'Tickets';
  label: string;
  /** The cost codes at the time when the work was loaded. */
  costCodeIds: readonly string[];
  recode: (swap: Swap) => Run<unknown>;
}

export function* loadCodedWork(plan: Plan): Flow<CodedWork[]> {
  const { shifts, tickets } = yield* all({
    segments: plan.load('jobProductionPlanSegments'),
    materials: plan.load('jobProductionPlanMaterialTypes'),
    shifts: plan.use(QueryAll).perform('tender-job-schedule-shift', {
      filter: { ...acceptedShiftsFilter(plan.id), on_time_card: true },
      include: [
        'seller-operations-contact',
        { 'time-cards': ['time-card-cost-code-allocation', 'job-production-plan'] },
      ],
      only: ({ timeCards }) => timeCards.every((card) => card.jobProductionPlanId === plan.id),
    }),
    tickets: loadCodedTickets(plan),
  });

  return [
    ...plan.jobProductionPlanSegmentsSorted.map(segmentWork),
    ...plan.jobProductionPlanMaterialTypes.map(materialWork),
    ...compact(shifts.map(timeCardWork)),
    ...tickets.map(ticketWork),
  ];
}

export function loadCodedTickets(plan: Plan): Run<RecordOf<'material-transaction'>[]> {
  return plan.use(QueryAll).perform('material-transaction', {
    filter: { 'job-production-plan': plan.id },
    include: 'material-transaction-cost-code-allocation,job-production-plan',
    sort: 'transaction-at,id',
    only: ({ jobProductionPlanId }) => jobProductionPlanId === plan.id,
  });
}

function segmentWork(segment: RecordOf<'job-production-plan-segment'>, index: number): CodedWork {
  return {
    key: segment.clientId,
    group: 'Segments',
    label: segment.description || segment.materialType?.name || `Segment ${index + 1}`,
    costCodeIds: compact([segment.costCodeId]),
    recode: ({ targetId }) => saveValues(segment, { costCodeId: targetId }),
  };
}

function materialWork(material: RecordOf<'job-production-plan-material-type'>): CodedWork {
  return {
    key: material.clientId,
    group: 'Materials',
    label: material.displayName ?? 'Material',
    costCodeIds: compact([material.defaultCostCodeId]),
    recode: ({ targetId }) => saveValues(material, { defaultCostCodeId: targetId }),
  };
}

function timeCardWork({ driver, timeCards }: RecordOf<'tender-job-schedule-shift'>): CodedWork | undefined {
  const [timeCard] = timeCards;

  return (
    timeCard && {
      group: 'Time cards',
      label: driver?.name ?? 'No driver',
      ...allocated('time-card', timeCard, () => timeCard.timeCardCostCodeAllocation),
    }
  );
}

function ticketWork(ticket: RecordOf<'material-transaction'>): CodedWork {
  return {
    group: 'Tickets',
    label: ticket.ticketNumber || 'No number',
    ...allocated('material-transaction', ticket, () => ticket.materialTransactionCostCodeAllocation),
  };
}

/** Describes a time card or a ticket. Each save reads its allocation again, because an earlier try may have changed it. */
function allocated<Type extends 'time-card' | 'material-transaction'>(
  subjectModelName: Type,
  subject: RecordOf<Type>,
  allocation: () => CostCodeAllocation | null,
): Omit<CodedWork, 'group' | 'label'> {
  return {
    key: subject.clientId,
    costCodeIds: allocation()?.costCodeIdsViaDetails ?? [],

    recode: (swap) =>
      spawn(subject, function* (): Flow {
        const form = new CostCodeAllocationForm(subject.app, {
          subjectModelName,
          subjectIds: [subject.id],
          costCodeAllocation: allocation(),
        });

        form.details = swappedDetails(form.details, swap);
        yield* form.saveTask.perform();
      }),
  };
}
