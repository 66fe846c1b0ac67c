import { useRecord } from '@data/loading/use-record';
import { QualityControlClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { QcRequirement } from './qc-requirements';

interface Props {
  value: readonly QcRequirement[];
  onChange: (requirements: QcRequirement[]) => void;
}

export const QcRequirementsInput = observer(function QcRequirementsInput({ value, onChange }: Props) {
  return (
    <>
      <QualityControlClassificationPicker
        label="Quality control"
        isMultiple
        value={value.map(({ id }) => id)}
        onChange={(ids) =>
          onChange(ids.map((id) => value.find((each) => each.id === id) ?? { id, note: '' }))
        }
      />

      {value.map((requirement, index) => (
        <Note
          key={requirement.id}
          requirement={requirement}
          onChange={(note) => onChange(value.with(index, { ...requirement, note }))}
        />
      ))}
    </>
  );
});

const Note = observer(function Note(props: { requirement: QcRequirement; onChange: (note: string) => void }) {
  const name = useRecord('quality-control-classification', props.requirement.id)?.name ?? 'quality control';

  return <TextInput label={`Note on ${name}`} value={props.requirement.note} onChange={props.onChange} />;
});
