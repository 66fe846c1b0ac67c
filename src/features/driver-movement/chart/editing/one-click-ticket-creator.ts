import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';
import type { Ticket } from '../chart-props';

export interface OneClickTicket {
  materialSite: RecordOf<'material-site'>;
  jobSite: RecordOf<'job-site'>;
  /** A full load: the plan's tons per cycle. */
  quantity: number;
  unitOfMeasure: RecordOf<'unit-of-measure'>;
  shiftId: string;
  materialType: RecordOf<'material-type'>;
  transactionAt: Date;
}

/** Makes a whole ticket without a form: its trip on the shift, the ticket, and its quantity. */
export class OneClickTicketCreator extends Service {
  /** A refusal is flashed, and takes back what had been saved before it. Call it with `performUnlinked`. */
  readonly createOneClickTicketTask = task(this, function* (load: OneClickTicket): Flow<Ticket | undefined> {
    const { materialSite, jobSite, materialType, transactionAt, quantity, unitOfMeasure } = load;
    const store = this.use(Store);
    const isFromJob = materialType.startSiteType === 'JobSite';

    const trip = store.create('trip', {
      tenderJobScheduleShiftId: load.shiftId,
      origin: isFromJob ? jobSite : materialSite,
      destination: isFromJob ? materialSite : jobSite,
    });
    if (!(yield* trySave(trip))) return undefined;

    const source = this.use(SessionUser).user;
    const ticket = store.create('material-transaction', {
      trip,
      materialSite,
      materialType,
      transactionAt,
      source,
    });

    if (yield* trySave(ticket)) {
      const values = { materialTransaction: ticket, unitOfMeasure, quantity };
      if (yield* trySave(store.create('material-unit-of-measure-quantity', values))) return ticket;

      // A ticket that stays needs its trip.
      if (!(yield* tryDelete(ticket))) return undefined;
    }

    yield* tryDelete(trip);
    return undefined;
  });
}
