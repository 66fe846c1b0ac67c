import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class IncidentRequestAction extends record(
  'incident-request-action',
  {
    comment: string,
    incidentRequest: belongsTo('incident-request'),
  },
  { abstract: true },
) {}

export class IncidentRequestApproval extends record(
  'incident-request-approval',
  {},
  { extends: IncidentRequestAction },
) {}

export class IncidentRequestRejection extends record(
  'incident-request-rejection',
  {},
  { extends: IncidentRequestAction },
) {}

export class IncidentRequestCancellation extends record(
  'incident-request-cancellation',
  {},
  { extends: IncidentRequestAction },
) {}
