import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import type { BaseModel } from '@data/records/base-model';
import { isInvalidFileExtensionError } from '@data/uploads/async-file-upload-service';
import { type Upload, type Uploads, useUploads } from '@features/record-controls/attachments/uploads';
import { FlashMessages } from '@platform/flash/flash-messages';

const NOTICE_MS = 15_000;

/** Shows a notice about a new incident after its form has closed. The notice links to the incident. */
export class IncidentNotices extends Service {
  private readonly flashMessages = this.use(FlashMessages);

  readonly announceSaved = (incident: BaseModel): void => {
    this.flashMessages.success(`Incident #${incident.id} saved`, noticeLinkTo(incident));
  };

  readonly announceUploadFailure = ({ errors }: Upload, incident: BaseModel | undefined): void => {
    const reason = errors.map(({ detail }) => detail).join(' ');
    const message = isInvalidFileExtensionError(errors)
      ? reason
      : `File couldn't be uploaded for incident: ${reason}`;

    this.flashMessages.error(message, incident ? noticeLinkTo(incident) : { sticky: true });
  };
}

/** Keeps the files of an incident until the incident is saved. */
export function useIncidentUploads(): Uploads {
  return useUploads({ announceFailure: useService(IncidentNotices).announceUploadFailure });
}

function noticeLinkTo({ id }: BaseModel) {
  return {
    timeout: NOTICE_MS,
    route: 'browse.incidents.show',
    params: { incident_id: id },
    linkLabel: 'View Incident',
  };
}
