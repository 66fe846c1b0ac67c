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
  /** Times that help to propose the start of a new incident. */
  start?: StartContext;
  afterSave: (incident: Incident) => void;
  onCancel: () => void;
  /** Opens the form in a dialog of this title. */
  dialogTitle?: string;
  dialogDescription?: string;
  /** Above the form on a page: the plan's monitoring chart, which a later area draws. */
  chart?: ReactNode;
  /** Above the incident's own inputs. */
  children?: ReactNode;
}

/** Edits the record itself. For an incident that does not exist yet, use `NewIncidentForm`. */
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
      {/* Outside the form, since the chart has forms of its own. */}
      {chart}
      <Form form={editor.form} label="Incident" onCancel={onCancel}>
        <FormSection>{content}</FormSection>
      </Form>
    </>
  );
});
