import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { EquipmentLatestScheduledMovementFetcher } from '@records/equipment-movements/equipment-latest-scheduled-movement-fetcher';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import type { Movement, PlanNeed } from './equipment-movement-requirement-form';

/** Loads the job sites of the branch's plans on that day. */
export function* loadJobSitesOfDay(store: Store, broker: string, day: Day): Flow<RecordOf<'job-site'>[]> {
  const info = yield* saveValues(store.create('job-production-plan-model-filter-info'), {
    filterKeys: 'jobSite',
    scopeFilters: { broker, is_only_for_equipment_movement: false, start_on: day },
  });

  const ids = (info.jobSiteOptions ?? []).map(({ id }) => id);
  const missing = ids.filter((id) => !store.peek('job-site', id));
  yield* store.use(QueryAll).byIds('job-site', missing);

  return compact(ids.map((id) => store.peek('job-site', id)));
}

interface NeedsQuery {
  broker: string;
  equipmentId: string;
  day: Day;
  zone: Zone;
}

/** Loads the requirements of that day that this machine could fill, and for which a lowboy must bring it. */
export function* loadPotentialRequirements(
  store: Store,
  { broker, equipmentId, day, zone }: NeedsQuery,
): Flow<PlanNeed[]> {
  const equipment = yield* store.find('equipment', equipmentId, {
    reload: true,
    include: 'equipment-classification',
  });

  if (!equipment.classificationId) return [];

  return yield* store.use(QueryAll).perform('equipment-requirement', {
    filter: {
      broker,
      'resource-classification': `EquipmentClassification|${equipment.classificationId}`,
      calculated_mobilization_method: 'lowboy',
      is_assignment_candidate_for: equipmentId,
      'start-on-effective-min': startOfDay(day, zone).toISOString(),
      'start-on-effective-max': endOfDay(day, zone).toISOString(),
    },
    // oxfmt-ignore
    include: [
      'job-production-plan', 'job-production-plan.broker', 'job-production-plan.customer', 'inbound-movement-requirement',
      'outbound-movement-requirement', 'job-site', 'resource-classification', 'resource',
    ],
  });
}

/**
 * Says when a plan needs a machine, for a list of plans to choose from. A plan may need several such machines, and have some of them
 * already.
 */
export function describeNeed(need: PlanNeed): string {
  return joinPresent(
    [
      need.timingEffective,
      need.resource && `has ${formatEquipmentLabel(need.resource)}`,
      need.inboundMovementRequirementId && 'move planned',
    ],
    ' · ',
  );
}

export interface Whereabouts {
  equipment: RecordOf<'equipment'>;
  estimate: RecordOf<'equipment-location-estimate'> | undefined;
  latestScheduled: Movement | undefined;
  /** The last movements that end before the time. Several may end at the same moment. */
  previous: Movement[];
}

/** Loads the places where the machine could be at that time, and how each is known. */
export function* loadWhereabouts(app: App, equipmentId: string, time: string): Flow<Whereabouts> {
  const store = app.use(Store);

  const equipment = yield* store.find('equipment', equipmentId, {
    reload: true,
    include: 'last-equipment-location-event',
  });
  equipment.fetchLastStopCompletionTask.start();

  const [estimate] = yield* app
    .use(EquipmentLocation)
    .fetchEquipmentLastKnownLocationEstimateTask.perform([equipmentId]);

  return {
    equipment,
    estimate: estimate?.isLocationKnown ? estimate : undefined,
    previous: yield* loadPreviousMovements(store, equipmentId, time),
    latestScheduled: yield* app
      .use(EquipmentLatestScheduledMovementFetcher)
      .fetchLastScheduledMovementForEquipment(equipmentId),
  };
}

function* loadPreviousMovements(store: Store, equipment: string, time: string): Flow<Movement[]> {
  const endingBy = (instant: string, include: string, limit: number) =>
    store.query('equipment-movement-requirement', {
      filter: { equipment, 'destination-at-max-max': instant },
      sort: '-destination-at-max',
      include,
      page: { limit },
    });
  const endOf = (movement: Movement | undefined) => movement?.destinationAtMax?.toISOString();

  const [last, beforeLast] = yield* endingBy(
    time,
    'destination,stop-requirements,stop-requirements.requirement,stop-requirements.stop,stop-requirements.stop.stop-completion',
    2,
  );

  const end = endOf(last);
  if (!end || end !== endOf(beforeLast)) return compact([last]);

  return (yield* endingBy(end, 'destination', 5)).filter((movement) => endOf(movement) === end);
}
