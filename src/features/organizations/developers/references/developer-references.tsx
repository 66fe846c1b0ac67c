import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { type PickerProps, RecordPicker } from '@features/record-controls/pickers/record-picker';
import { classify } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import { DeveloperOptions } from '@records/option-lists/developer-options';
import { fields } from '@ui/reference-lists/fields';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceList } from '@ui/reference-lists/reference-list';
import { observer } from 'mobx-react-lite';

interface Props {
  subjectType: 'job-production-plan' | 'project';
  subjectId: string;
  /** The developer whose types of reference are offered. */
  developerId: Maybe<string>;
  isReadOnly?: boolean;
}

/** Shows the references of a plan or a project. */
export function DeveloperReferences({ subjectType, subjectId, developerId, isReadOnly }: Props) {
  const subjectClassName = classify(subjectType);

  const list = referenceList({
    type: 'developer-reference',
    title: 'Developer references',
    kind: 'Reference',
    icon: 'tag',
    about: 'The numbers by which the developer knows this work.',
    query: { include: 'subject,developer-reference-type,developer-reference-type.developer' },
    scope: () => ({
      filter: { subject: `${subjectClassName}|${subjectId}` },
      values: { subjectModelName: subjectType, subjectId },
    }),
    canEdit: () => !isReadOnly,
    canDelete: () => true,
    failureMessages: { destroy: 'There was a problem deleting this record.' },
    fields: {
      developerReferenceTypeId: {
        label: 'Type',
        rules: validates.presence(),
        input: (props) => (
          <ReferenceTypePicker
            {...props}
            developerId={developerId}
            only={(type) => type.subjectTypes.includes(subjectClassName)}
          />
        ),
        show: (_, reference) => reference.developerReferenceType?.name,
      },
      value: fields.text({ rules: validates.presence() }),
    },
  });

  return <ReferenceCard list={list} />;
}

const ReferenceTypePicker = observer(function ReferenceTypePicker(
  props: PickerProps<'developer-reference-type'> & Pick<Props, 'developerId'>,
) {
  const types = useService(DeveloperOptions).referenceTypesOf(props.developerId);

  return (
    <RecordPicker
      {...props}
      model="developer-reference-type"
      from={types}
      labelOf="name"
      whenNoneIsLeft={
        props.developerId
          ? 'The developer has no such types yet. They are added on its page “Reference Types”.'
          : 'Choose the developer first.'
      }
    />
  );
});
