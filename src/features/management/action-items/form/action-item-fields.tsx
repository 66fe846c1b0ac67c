import { useService } from '@core/services/use-service';
import { referenceTo } from '@data/server/reference-to';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import { formatKey } from '@lib/labels/key-labels';
import { ActionItemMetadata } from '@records/action-items/action-item-metadata';
import { DateInput } from '@ui/dates/date-input';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { type NamedOrganization, responsibleReferenceOf } from '../responsible-organization';
import type { ActionItemEditor } from './action-item-editor';

export const ActionItemFields = observer(function ActionItemFields({
  form,
  team,
  uploads,
  organizations = [],
}: ActionItemEditor & {
  /** The organizations to choose from, for a new item. Empty if there is no choice. */
  organizations?: readonly NamedOrganization[];
}) {
  const { kinds, priorities, statuses, metadata } = useService(ActionItemMetadata);
  const item = form.model;

  const choice = (name: 'kind' | 'priority' | 'status', keys: string[]) => (
    <Select
      {...form.field(name)}
      {...loadingProps(metadata)}
      options={keyOptions(keys)}
      selectedLabel={formatKey(item[name])}
      isClearable
    />
  );

  return (
    <FormGrid>
      <TextInput {...form.field('title')} className="col-span-full" takesFocus={team.isOffered} />
      <MarkdownEditor
        {...form.field('description')}
        className="col-span-full"
        uploadImage={useUploadImage()}
        onPasteFiles={uploads.add}
      />

      <DateInput {...form.field('dueOn', { label: 'Due' })} tense="future" isClearable />
      {choice('priority', priorities)}
      {choice('kind', kinds)}
      {choice('status', statuses)}

      {team.isOffered && organizations.length > 1 && (
        <Select<string>
          label="Responsible Organization"
          className="col-span-full"
          options={organizations.map((each) => ({ value: referenceTo(each), label: each.name }))}
          value={responsibleReferenceOf(item)}
          onChange={(reference: string) => {
            const chosen = organizations.find((each) => referenceTo(each) === reference);
            if (chosen) team.moveTo(chosen);
          }}
        />
      )}
      {team.isOffered && <TeamFields form={form} team={team} />}
      {!item.isSessionUserTeamMember && (
        <Checkbox
          {...form.fieldOf(team, 'subscribes', { label: 'Notify me of updates' })}
          hint="You join its team."
          className="col-span-full"
        />
      )}

      <div className="col-span-full">
        <AttachmentField uploads={uploads} />
      </div>
    </FormGrid>
  );
});

const TeamFields = observer(function TeamFields({ form, team }: Omit<ActionItemEditor, 'uploads'>) {
  const { responsibleOrganizationModelName: type, responsibleOrganizationId: id } = form.model;
  const { choices: members, loading } = useWhenOpened(useMemberOptions({ type, id }));
  const choices = { ...loading, options: memberChoices(members) };

  return (
    <>
      <Select
        {...form.fieldOf(team, 'responsibleId', { label: 'Responsible Person' })}
        {...choices}
        blankLabel="Nobody"
        isClearable
      />
      <MultiSelect {...form.fieldOf(team, 'memberIds', { label: 'Team Members' })} {...choices} />
    </>
  );
});
