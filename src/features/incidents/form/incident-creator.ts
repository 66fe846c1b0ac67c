import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { isInvalidFileExtensionError } from '@data/uploads/async-file-upload-service';
import { type Upload, type Uploads, useUploads } from '@features/record-controls/attachments/uploads';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { IncidentTypeWord } from '@records/incidents/incident-types';

type Incident = RecordOf<'incident'>;

const NOTICE_MS = 15_000;

export type IncidentRequest = (
  | { incident: Incident }
  | { incidentType: IncidentTypeWord; jobProductionPlanId?: string }
) & {
  /** The shift that becomes the incident's subject. */
  tenderJobScheduleShiftId?: string;
  kind?: string;
  nature?: string;
  severity?: string;
  assigneeId?: string;
  description?: string;
  startAt?: Date;
  endAt?: Date;
  status?: string;
  isDownTime?: boolean;
  netImpactMinutes?: number;
  netImpactDollars?: number;
  didStopWork?: boolean;
  equipment?: RecordOf<'equipment'>;
  /** From `useIncidentUploads`. */
  uploads?: Uploads;
};

export class IncidentCreator extends Service {
  private readonly flashMessages = this.use(FlashMessages);

  /** Builds, saves and announces an incident in one step. Returns it, or nothing once a refusal has been shown. */
  readonly createIncidentTask = task(
    this,
    function* (
      request: IncidentRequest,
      { showFlash = true }: { showFlash?: boolean } = {},
    ): Flow<Incident | undefined> {
      const incident: Incident =
        'incident' in request
          ? request.incident
          : this.use(Store).create(`${request.incidentType}-incident`, {
              jobProductionPlanId: request.jobProductionPlanId ?? null,
            });

      if (!(yield* trySave(incident, valuesFor(incident, request)))) return undefined;

      if (showFlash) this.flashMessages.success(`Incident #${incident.id} saved`, noticeLinkTo(incident));
      if (request.uploads) yield* request.uploads.attachTo(incident);

      return incident;
    },
  );

  readonly announceUploadFailure = ({ errors }: Upload, incident: BaseModel | undefined): void => {
    const reason = errors.map(({ detail }) => detail).join(' ');
    const message = isInvalidFileExtensionError(errors)
      ? reason
      : `File couldn't be uploaded for incident: ${reason}`;

    this.flashMessages.error(message, incident ? noticeLinkTo(incident) : { sticky: true });
  };
}

/** The files of an incident that is about to be saved. */
export function useIncidentUploads(): Uploads {
  return useUploads({ announceFailure: useService(IncidentCreator).announceUploadFailure });
}

function noticeLinkTo({ id }: BaseModel) {
  return {
    timeout: NOTICE_MS,
    route: 'browse.incidents.show',
    params: { incident_id: id },
    linkLabel: 'View Incident',
  };
}

/** What the request gives, of the fields that this type of incident has. */
function valuesFor(incident: Incident, request: IncidentRequest): object {
  const { tenderJobScheduleShiftId: shiftId, nature, kind } = request;
  const { startAt, endAt, assigneeId, description, status } = request;
  const { severity, netImpactMinutes, netImpactDollars, didStopWork } = request;

  const ofSomeTypes = {
    severity,
    netImpactMinutes,
    netImpactDollars,
    didStopWork,
    natures: nature ? [nature] : undefined,
  };
  const values = {
    tenderJobScheduleShiftAsSubjectId: shiftId,
    isDownTime: shiftId ? request.isDownTime : undefined,
    equipment: kind === 'equipment' || nature === 'property' ? request.equipment : undefined,
    kind,
    startAt,
    endAt,
    assigneeId,
    description,
    status,
    ...Object.fromEntries(
      Object.entries(ofSomeTypes).filter(([name]) => incident.recordSchema.fields.has(name)),
    ),
  };

  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined));
}
