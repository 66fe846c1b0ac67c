import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { zoneOf } from '@records/zones/zone-of';
import { FormSection } from '@ui/forms/form-section';
import { LoadingRows } from '@ui/loading/loading-rows';
import { Dialog } from '@ui/overlays/dialog';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IncidentForm, type IncidentFormProps } from './incident-form';
import { IncidentFormHost, type NewIncidentOptions, startOfWork } from './incident-form-host';
import { IncidentNotices } from './incident-notices';

interface Props
  extends Omit<NewIncidentOptions, 'type'>, Omit<IncidentFormProps, 'incident' | 'start' | 'children'> {
  /** The record type at first. If it is missing, or the server does not offer it, the form first asks for the type. */
  type?: string;
  /** Called when the user chooses another type, for pages that have the type in their address. */
  onTypeChange?: (type: string) => void;
  isTypeFixed?: boolean;
}

/**
 * Reports an incident about a plan, a shift, a site or an organization. After a save in a dialog, a notice links to the incident.
 */
export const NewIncidentForm = observer(function NewIncidentForm(props: Props) {
  const { subject, initial, replaced, onTypeChange, isTypeFixed, dialogTitle, dialogDescription } = props;
  const { incidentTypes, metadata } = useService(IncidentMetadata);
  const { announceSaved } = useService(IncidentNotices);
  const [ownType, setOwnType] = useState(props.type);
  const type = (onTypeChange ? props.type : ownType) ?? '';
  const { model } = useViewState(IncidentFormHost, { subject, type, initial, replaced });

  if (model === undefined) {
    if (!dialogTitle) return <LoadingRows />;
    return (
      metadata.isLoading && <LoadingDialog title={dialogTitle} from={metadata} onClose={props.onCancel} />
    );
  }

  const typeSelect = (
    <Select
      label="Type"
      value={model?.modelName}
      options={incidentTypes
        .filter((each) => each !== replaced?.modelName)
        .map((value) => ({ value, label: incidentTypeLabel(value) }))}
      onChange={onTypeChange ?? setOwnType}
      isRequired
    />
  );

  if (!model) {
    return dialogTitle ? (
      <Dialog title={dialogTitle} description={dialogDescription} onClose={props.onCancel}>
        {typeSelect}
      </Dialog>
    ) : (
      <FormSection>{typeSelect}</FormSection>
    );
  }

  function afterSave(incident: RecordOf<'incident'>) {
    // Needs no notice if the incident replaces another, because its page opens at once.
    if (dialogTitle && !replaced) announceSaved(incident);
    props.afterSave(incident);
  }

  return (
    <IncidentForm
      {...props}
      incident={model}
      start={{
        workStartAt: startOfWork(subject),
        isProposed: !replaced,
        timeZoneId: zoneOf(subject),
      }}
      afterSave={afterSave}
    >
      {!isTypeFixed && typeSelect}
    </IncidentForm>
  );
});
