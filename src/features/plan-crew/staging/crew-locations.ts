import type { Plan } from '@features/plans/editor/plan-editor';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { coordinatesText } from './coordinates-text';
import { type EquipmentRequirement, equipmentOf } from './equipment-of-plan';

/** A place where a plan's crew and equipment gather. */
export interface CrewLocation {
  kind: 'job-site' | 'staging' | 'group';
  title: string;
  markerAlphabet: 'J' | 'S' | 'E' | 'F';
  /** "latitude,longitude", or empty while it has no place. */
  coordinates: string;
  /** The machines that arrive here. Some of them have no place of their own, and follow the plan's. */
  equipmentRequirements: readonly EquipmentRequirement[];
}

/**
 * Returns the job site, the staging location, and then each other place with its machines. `fresh` are the places that the user
 * has just added, which come last.
 */
export function crewLocationsOf(plan: Plan, fresh: readonly string[]): CrewLocation[] {
  const requirements = equipmentOf(plan);
  const at = (coordinates: string) => ({
    coordinates,
    equipmentRequirements: requirements.filter(
      ({ inboundLatitude: latitude, inboundLongitude: longitude }) =>
        coordinates !== '' && coordinatesText({ latitude, longitude }) === coordinates,
    ),
  });

  const jobSite = coordinatesText({
    latitude: plan.jobSite?.addressLatitude,
    longitude: plan.jobSite?.addressLongitude,
  });
  const staging = coordinatesText({
    latitude: plan.explicitCrewRequirementInboundLatitude,
    longitude: plan.explicitCrewRequirementInboundLongitude,
  });
  const groups = uniq(requirements.map((each) => each.explicitInboundCoordinates)).filter(
    (place) => place !== '' && place !== staging,
  );

  return [
    { kind: 'job-site', title: 'Job Site', markerAlphabet: 'J', ...at(jobSite) },
    { kind: 'staging', title: 'Staging Location', markerAlphabet: 'S', ...at(staging) },
    ...sortBy(groups, (place) => fresh.indexOf(place)).map((place, index): CrewLocation => ({
      kind: 'group',
      title: `Equipment Group #${index + 1}`,
      markerAlphabet: fresh.includes(place) ? 'F' : 'E',
      ...at(place),
    })),
  ];
}
