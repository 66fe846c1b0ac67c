import type { RecordOf } from '@core/store/record-types';
import { Form } from '@ui/forms/form';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { ChildIncidentsPicker } from './child-incidents-picker';
import { IncidentFields, type StartContext } from './incident-fields';
import { useIncidentEditor } from './use-incident-editor';

type Incident = RecordOf<'incident'>;

export interface IncidentFormProps {
  incident: Incident;
  /** The time zone and the start of the work, for the times of a new incident. */
  start?: StartContext;
  afterSave: (incident: Incident) => void;
  onCancel: () => void;
  /** If given, the form opens in a dialog with this title. */
  dialogTitle?: string;
  dialogDescription?: string;
  /** The plan's production chart, which a page shows above the form. It is passed in, because this area must not import it. */
  chart?: ReactNode;
  /** Shown above the fields of the incident. */
  children?: ReactNode;
}

/** Edits an incident. For a new one, use `NewIncidentForm`. */
export const IncidentForm = observer(function IncidentForm(props: IncidentFormProps) {
  const { incident, start, afterSave, onCancel, dialogTitle, dialogDescription, chart, children } = props;
  const [selectedChildren, setSelectedChildren] = useState<readonly Incident[]>([]);
  const editor = useIncidentEditor(incident, afterSave, selectedChildren);

  const content = (
    <>
      {children}
      <IncidentFields {...editor} start={start} />
      {!incident.isNew && incident.children.length > 0 && (
        <ChildIncidentsPicker
          childIncidents={incident.children}
          selectedChildIncidents={selectedChildren}
          onSetSelectedChildIncidents={setSelectedChildren}
        />
      )}
    </>
  );

  return dialogTitle ? (
    <FormDialog
      form={editor.form}
      title={dialogTitle}
      description={dialogDescription}
      size="lg"
      onClose={onCancel}
    >
      {content}
    </FormDialog>
  ) : (
    <>
      {/* Stands outside the form, because the chart has forms itself. */}
      {chart}
      <Form
        form={editor.form}
        label="Incident"
        submitLabel={editor.form.isCreating ? 'Create' : 'Save'}
        onCancel={onCancel}
      >
        <FormSection>{content}</FormSection>
      </Form>
    </>
  );
});
