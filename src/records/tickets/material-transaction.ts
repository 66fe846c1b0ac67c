import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { record } from '@data/records/record';
import { metaQuery } from '@data/server/meta-query';
import { Store } from '@data/store/store';
import { isCountedTicket, isInvalidatedStatus, tonsOf } from '@lib/hauling/tickets';
import { floatEqual } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { inspectionOf } from './inspection-of';
import { linkTicketToShift } from './link-ticket-to-shift';
import { materialTransactionFields } from './material-transaction-fields';
import type { TicketStatus } from './material-transaction-status';

export const DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION = false;

/** A ticket that has been "editing" for longer than this may be rejected. */
export const STALE_AFTER_MINUTES = 30;

/** If a ticket is further than this from the start of its shift, it probably belongs to another shift. */
export const MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS = 18;

type Quantity = RecordOf<'material-unit-of-measure-quantity'>;

/** A ticket: the record of one load of material, with its weight and its time. */
export class MaterialTransaction extends record(
  'material-transaction',
  {
    ...materialTransactionFields,
    materialTransactionFieldScope: belongsTo('material-transaction-field-scope', {
      clientOnly: true,
      sync: true,
    }),
    materialTransactionInspections: hasMany('material-transaction-inspection', { readOnly: true }),
    /** The tons of all tickets up to this one. `MaterialTransactionProduction` sets it. */
    cumTons: number({ clientOnly: true }),
  },
  {
    is: ['attachable', 'commentable'],
    knownBy: { tenderJobScheduleShift: 'tender_job_schedule_shift' },
  },
) {
  /** The tons of the ticket. In a task, use `loadTons`, because only views fetch what is missing. */
  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }

  /** The tons, from the quantities that are loaded. Reading this fetches nothing. */
  get tonsViaGetter(): number {
    const quantities = (this.getValue('materialUnitOfMeasureQuantities') ?? []) as readonly Quantity[];
    const isInTons = (entry: Quantity) =>
      entry.getValue('unitOfMeasure.name') === 'Ton' &&
      entry.getValue('unitOfMeasure.abbreviation') === 'ton';

    return sumBy(quantities.filter(isInTons), 'quantity');
  }

  get unitOfMeasure(): Quantity['unitOfMeasure'] | undefined {
    return this.materialUnitOfMeasureQuantities[0]?.unitOfMeasure;
  }

  get isInvalidated() {
    return isInvalidatedStatus(this.status);
  }

  get isNotInvalidated() {
    return !this.isInvalidated;
  }

  get isIntegrationSourced() {
    return this.sourceModelName === 'raw-material-transaction';
  }

  get isPavingJob(): boolean {
    return this.materialType?.isAsphalt ?? false;
  }

  get isCounted(): boolean {
    return isCountedTicket(this);
  }

  /** The job site where the trip starts or ends, if it is loaded. */
  get jobSite(): RecordOf<'job-site'> | undefined {
    return this.trip?.jobSite;
  }

  get jobSiteName(): Maybe<string> {
    return this.jobSite?.name;
  }

  get materialSiteName(): Maybe<string> {
    return this.materialSite?.name;
  }

  /** Whether the ticket was inspected and nothing of the load was rejected. */
  get areAllTonsAccepted(): boolean {
    const inspection = inspectionOf(this.use(Store), this.id);
    return inspection !== undefined && floatEqual(inspection.tonsAccepted, this.tons);
  }

  /** Returns the statuses that the ticket can get next. */
  @lazy get newStatusOptionsTask() {
    return task(this, function* (): Flow<TicketStatus[]> {
      yield* this.reload({ meta: metaQuery('material-transaction', 'new_status_options') });
      return this.meta.new_status_options ?? [];
    });
  }

  /** Links the ticket to a shift, or removes the link if there is no shift. Returns false if the server has refused a step. */
  @lazy get setTenderJobScheduleShiftTask() {
    return task(this, { policy: 'enqueue' }, function* (shift?: { id: string } | null): Flow<boolean> {
      return yield* linkTicketToShift(this, shift?.id ?? null);
    });
  }

  loadTons(): Run<number> {
    return spawn(this, function* (): Flow<number> {
      const quantities = yield* this.load('materialUnitOfMeasureQuantities', { include: 'unit-of-measure' });
      yield* all(quantities.map((quantity) => quantity.load('unitOfMeasure')));

      return this.tons;
    });
  }
}
