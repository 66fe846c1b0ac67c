import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import type { Maybe } from '@lib/values/presence';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';
import { trackOf } from '../tracks/track';
import { type Haul, haulOf, startsAtJobSite, type Stays, staysOf } from './ticket-haul';

/** The fields of a ticket that the calculation needs, so records and light copies both fit. */
export interface MeasuredTicket {
  id: string;
  transactionAt: Maybe<Date>;
  materialSiteId: Maybe<string>;
  trip?: Maybe<{ originModelName?: Maybe<string> }>;
}

export interface TripStats extends Haul {
  materialTransaction: MeasuredTicket;
  tenderJobScheduleShift: RecordOf<'tender-job-schedule-shift'> | null;
}

interface StatsRequest {
  fromDriverMovement: ShiftMovement;
  /** One or more tickets of the movement's shift. */
  forMaterialTransaction: MeasuredTicket | readonly MeasuredTicket[];
}

/** Calculates how long a truck stayed at both ends of a ticket's trip, and how long it drove between them. */
export class DriverMovementStatsGenerator extends Service {
  /** Returns one result for each ticket, in the same order. */
  readonly generateTask = task(this, function* (request: StatsRequest): Flow<TripStats[]> {
    const { fromDriverMovement: movement } = request;
    const { jobSite, tenderJobScheduleShift } = movement;
    const track = trackOf(movement);
    const staysBySite = new Map<Maybe<string>, Stays>();

    for (const materialSite of movement.materialSites) {
      const minutes = yield* this.use(DistanceCalculator).getDrivingMinutes(materialSite, jobSite);
      staysBySite.set(materialSite.id, staysOf(track, { jobSite, materialSite }, minutes));
    }

    return [request.forMaterialTransaction].flat().map((ticket) => {
      const stays = staysBySite.get(ticket.materialSiteId) ?? { atJobSite: [], atMaterialSite: [] };
      const haul = haulOf(track, stays, ticket.transactionAt, startsAtJobSite(ticket));

      return { ...haul, materialTransaction: ticket, tenderJobScheduleShift };
    });
  });
}
