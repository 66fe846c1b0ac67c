import { useViewState } from '@core/views/use-view-state';
import { UnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { ClassificationSelect } from '../classification-select';
import { ClassificationDraft, type ClassificationDraftProps } from './classification-draft';
import { CrewClassificationSelect } from './crew-classification-select';

interface Props extends ClassificationDraftProps {
  /** Called after a save, too. */
  onClose: () => void;
}

export const ClassificationForm = observer(function ClassificationForm(props: Props) {
  const { modelName, parent, classification, onClose } = props;
  const draft = useViewState(ClassificationDraft, props);
  const form = useForm({ model: draft, afterSubmit: onClose });

  return (
    <FormDialog
      form={form}
      title={classification ? 'Edit Classification' : 'New Classification'}
      description={parent && `Beneath ${parent.fullClassificationName}`}
      onClose={onClose}
    >
      <TextInput {...form.field('name')} takesFocus />
      {modelName !== 'project-resource-classification' && (
        <TextInput
          {...form.field('externalBrokerClassificationId', { label: 'External ID' })}
          hint="What the branch’s other systems call it."
        />
      )}
      {modelName === 'project-cost-classification' && (
        <>
          <ClassificationSelect
            {...form.field('defaultProjectResourceClassificationId', { label: 'Default resource' })}
            modelName="project-resource-classification"
            isClearable
          />
          <CrewClassificationSelect
            resourceClassificationId={draft.defaultProjectResourceClassificationId}
            onName={(name) => (draft.name = name)}
          />
          <UnitOfMeasurePicker
            {...form.field('defaultUnitOfMeasureId', { label: 'Default unit' })}
            isClearable
          />
        </>
      )}

      {draft.children.map((child, index) => (
        <TextInput
          key={child.key}
          {...form.fieldOf(child, 'name', { label: `Sub-classification ${index + 1}` })}
          takesFocus
        />
      ))}
      <Btn icon="plus" className="w-fit" isDisabled={form.isSubmitting} onClick={draft.addSubClassification}>
        Add Sub-classification
      </Btn>
    </FormDialog>
  );
});
