import { isOutage, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { failuresOf } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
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

interface UnfinishedTicket {
  readonly tries: Tries;
  trip?: RecordOf<'trip'>;
  ticket?: Ticket;
}

/** Creates a whole ticket without a form: its trip, the ticket, and its quantity. */
export class OneClickTicketCreator extends Service {
  /**
   * The tickets that lack a part because the server did not respond. The key is their shift and time. The next click at the same
   * place goes on with them.
   */
  readonly #unfinished = new Map<string, UnfinishedTicket>();

  /**
   * Creates a ticket. If the server refuses a part, this shows the reason and deletes the parts that were saved. Call it with
   * `performUnlinked`.
   */
  readonly createOneClickTicketTask = task(this, function* (load: OneClickTicket): Flow<Ticket | undefined> {
    const key = `${load.shiftId} ${load.transactionAt.toISOString()}`;
    const unfinished = this.#unfinished.get(key) ?? { tries: new Tries() };
    this.#unfinished.delete(key);

    const attempt = () =>
      failuresOf([unfinished.tries.run(() => spawn(this, () => this.#create(load, unfinished)))]);
    const [first] = yield* attempt();
    // Tries once more if the server did not respond. Otherwise the chart could show a ticket without a quantity, and the user
    // could not click there again.
    const [failure] = isOutage(first) ? yield* attempt() : [first];
    if (!failure) return unfinished.ticket;
    if (!(failure instanceof ServerError)) throw failure;

    for (const { detail } of failure.errors) this.use(FlashMessages).error(detail);
    if (isOutage(failure)) this.#unfinished.set(key, unfinished);
    else yield* this.#deleteParts(unfinished);

    return undefined;
  });

  *#create(load: OneClickTicket, unfinished: UnfinishedTicket): Flow {
    const { materialSite, jobSite, materialType, transactionAt, quantity, unitOfMeasure } = load;
    const store = this.use(Store);
    const isFromJob = materialType.startSiteType === 'JobSite';

    unfinished.trip ??= yield* saveValues(store.create('trip'), {
      tenderJobScheduleShiftId: load.shiftId,
      origin: isFromJob ? jobSite : materialSite,
      destination: isFromJob ? materialSite : jobSite,
    });
    unfinished.ticket ??= yield* saveValues(store.create('material-transaction'), {
      trip: unfinished.trip,
      materialSite,
      materialType,
      transactionAt,
      source: this.use(SessionUser).user,
    });
    yield* saveValues(store.create('material-unit-of-measure-quantity'), {
      materialTransaction: unfinished.ticket,
      unitOfMeasure,
      quantity,
    });
  }

  *#deleteParts({ trip, ticket }: UnfinishedTicket): Flow {
    // If the ticket cannot be deleted, it keeps its trip.
    const hasNoTicket = !ticket || (yield* tryDelete(ticket));
    if (trip && hasNoTicket) yield* tryDelete(trip);
  }
}
