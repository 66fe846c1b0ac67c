import { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { failuresOf } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import type { Ticket } from '../chart-props';

export interface OneClickTicket {
  materialSite: RecordOf<'material-site'>;
  jobSite: RecordOf<'job-site'>;
  /** The tons of a full load, from the plan. */
  quantity: number;
  unitOfMeasure: RecordOf<'unit-of-measure'>;
  shiftId: string;
  materialType: RecordOf<'material-type'>;
  transactionAt: Date;
}

/** What was saved of a ticket. */
interface Parts {
  trip?: RecordOf<'trip'>;
  ticket?: Ticket;
}

/** Creates a whole ticket without a form: its trip, the ticket, and its quantity. */
export class OneClickTicketCreator extends Service {
  /**
   * Creates a ticket. If a part cannot be saved, this shows the reason and deletes the parts that were saved. Call it with
   * `performUnlinked`.
   */
  readonly createOneClickTicketTask = task(this, function* (load: OneClickTicket): Flow<Ticket | undefined> {
    const parts: Parts = {};
    const [failure] = yield* failuresOf([spawn(this, () => this.#create(load, parts))]);
    if (!failure) return parts.ticket;
    if (!(failure instanceof ServerError)) throw failure;

    for (const { detail } of failure.errors) this.use(FlashMessages).error(detail);
    yield* this.#deleteParts(parts);

    return undefined;
  });

  *#create(load: OneClickTicket, parts: Parts): Flow {
    const { materialSite, jobSite, materialType, transactionAt, quantity, unitOfMeasure } = load;
    const store = this.use(Store);
    const isFromJob = materialType.startSiteType === 'JobSite';

    parts.trip = yield* saveValues(store.create('trip'), {
      tenderJobScheduleShiftId: load.shiftId,
      origin: isFromJob ? jobSite : materialSite,
      destination: isFromJob ? materialSite : jobSite,
    });
    parts.ticket = yield* saveValues(store.create('material-transaction'), {
      trip: parts.trip,
      materialSite,
      materialType,
      transactionAt,
      source: this.use(SessionUser).user,
    });
    yield* saveValues(store.create('material-unit-of-measure-quantity'), {
      materialTransaction: parts.ticket,
      unitOfMeasure,
      quantity,
    });
  }

  *#deleteParts({ trip, ticket }: Parts): Flow {
    // If the ticket cannot be deleted, it keeps its trip.
    const hasNoTicket = !ticket || (yield* tryDelete(ticket));
    if (trip && hasNoTicket) yield* tryDelete(trip);
  }
}
