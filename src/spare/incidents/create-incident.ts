import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { IncidentNotices } from '@features/incidents/form/incident-notices';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import type { IncidentType } from '@records/incidents/incident-types';

type Incident = RecordOf<'incident'>;

interface IncidentValues {
  /** The shift that the incident is about. */
  shiftId?: string;
  /** Whether the truck could not work. Counts only with a shift. */
  isDownTime?: boolean;
  kind?: string;
  nature?: string;
  severity?: string;
  assigneeId?: string;
  description?: string;
  startAt?: Date;
  endAt?: Date;
  status?: string;
  netImpactMinutes?: number;
  netImpactDollars?: number;
  didStopWork?: boolean;
  /** Saved only if the incident is about equipment, or about damage to property. */
  equipment?: RecordOf<'equipment'>;
}

interface Options {
  /** The picked files, from `useIncidentUploads`. */
  uploads?: Uploads;
  /** If false, no notice links to the saved incident. */
  showFlash?: boolean;
  afterSave?: (incident: Incident) => void;
}

/**
 * Saves an incident with its files in one step, without a form. Give the type of a new incident, or the one to fill in. Values
 * that its type does not have are left out. If the server refuses, this tells the user and returns undefined.
 */
export function* createIncident(
  owner: Pick<Owner, 'use'>,
  target: Incident | { type: IncidentType; jobProductionPlanId?: string },
  values: IncidentValues,
  { uploads, showFlash = true, afterSave }: Options = {},
): Flow<Incident | undefined> {
  const incident: Incident =
    'type' in target
      ? owner.use(Store).create(target.type, { jobProductionPlanId: target.jobProductionPlanId ?? null })
      : target;

  if (!(yield* trySave(incident, valuesFor(incident, values)))) return undefined;

  if (uploads) yield* uploads.attachTo(incident);
  if (showFlash) owner.use(IncidentNotices).announceSaved(incident);
  afterSave?.(incident);

  return incident;
}

function valuesFor(
  incident: Incident,
  { shiftId, nature, isDownTime, equipment, ...values }: IncidentValues,
) {
  const isOfMachines = values.kind === 'equipment' || nature === 'property';
  const given = {
    ...values,
    natures: nature && [nature],
    isDownTime: shiftId && isDownTime,
    equipment: isOfMachines ? equipment : undefined,
  };

  const { fields } = incident.recordSchema;
  const known = Object.entries(given).filter(([name, value]) => value !== undefined && fields.has(name));

  return { ...Object.fromEntries(known), ...(shiftId && { tenderJobScheduleShiftAsSubjectId: shiftId }) };
}
