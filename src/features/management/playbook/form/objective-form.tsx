import { useApp, useService } from '@core/services/use-service';
import { without } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { COMMITMENT_OPTIONS, OBJECTIVE_STATUSES } from '@records/objectives/objective';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Objective } from '../tree/objective-tree';
import { CaptainSelect } from './captain-select';
import { InterestDraft } from './interest-draft';
import { KeyResultDraft } from './key-result-draft';
import { ObjectiveDraft, type ObjectiveDraftProps } from './objective-draft';
import { ParentSelect } from './parent-select';

interface Props extends ObjectiveDraftProps {
  onClose: () => void;
  afterSave?: (objective: Objective) => void;
}

const SCOPES = keyOptions(['match_all', 'organization', 'project'], (scope) =>
  scope === 'match_all' ? 'Organizations and projects' : `For an ${scope}`.replace('an p', 'a p'),
);

/** Edits an objective or a play, with everything that belongs to it. */
export const ObjectiveForm = observer(function ObjectiveForm({ onClose, afterSave, ...props }: Props) {
  const app = useApp();
  const [draft] = useState(() => {
    const made = new ObjectiveDraft(app, props);
    return props.isClone ? made.startToday() : made;
  });
  useEffect(() => () => draft.destroy(), [draft]);

  const form = useForm({
    model: draft,
    afterSubmit: (_, objective: Objective) => {
      afterSave?.(objective);
      onClose();
    },
  });

  const { isTemplate } = draft;
  const organization = props.objective?.organization ?? props.organization;
  const branchId = organization?.isA('broker') ? organization.id : null;
  const kind = isTemplate ? 'Play' : 'Objective';

  return (
    <FormDialog form={form} size="lg" title={`${draft.isNew ? 'New' : 'Edit'} ${kind}`} onClose={onClose}>
      <FormSection columns={2}>
        <TextInput {...form.field('name')} className="sm:col-span-2" />
        <TextInput {...form.field('nameSummaryExplicit', { label: 'Short name' })} />
        <Select {...form.field('commitment')} isClearable options={keyOptions(COMMITMENT_OPTIONS)} />
        <TextArea {...form.field('description')} rows={2} className="sm:col-span-2" />
        {isTemplate ? (
          <Select {...form.field('templateScope', { label: 'Offered to' })} options={SCOPES} />
        ) : (
          <>
            <CaptainSelect {...form.field('ownerId')} part="owner" branchId={branchId} />
            <CaptainSelect
              {...form.field('salesResponsiblePersonId', { label: 'Sales captain' })}
              part="salesResponsiblePerson"
              branchId={branchId}
            />
            <DateInput {...form.field('startOn', { label: 'Start' })} isClearable onChange={draft.setStart} />
            <DateInput
              {...form.field('endOn', { label: 'End' })}
              tense="future"
              since={draft.startOn}
              isClearable
              onChange={draft.setEnd}
            />
            <Checkbox
              {...form.field('movesDatesWithStart', { label: 'Move all dates with the start' })}
              hint="Those of the key results too."
            />
            <Checkbox
              {...form.field('movesDatesWithEnd', { label: 'Move all dates with the end' })}
              hint="Those of the key results too."
            />
            <Select {...form.field('status')} options={keyOptions(OBJECTIVE_STATUSES)} />
            <ParentSelect
              {...form.field('parent', { label: 'Attached To' })}
              {...{ organization }}
              objective={draft.isNew ? undefined : props.objective}
              tree={props.tree}
            />
          </>
        )}
      </FormSection>

      <KeyResults {...{ form, draft, branchId }} />
      <Interests {...{ form, draft }} />

      {draft.children.length > 0 && (
        <FormSection title="Objectives beneath">
          {draft.children.map(({ draft: child }, index) => (
            <div key={index} className="flex items-end gap-2">
              <TextInput {...form.fieldOf(child, 'name')} className="grow" />
              <Btn
                icon="times"
                aria-label={joinPresent(['Leave out', child.name])}
                onClick={() => (draft.children = draft.children.filter((each) => each.draft !== child))}
              />
            </div>
          ))}
        </FormSection>
      )}
    </FormDialog>
  );
});

interface PartProps {
  form: FormController<ObjectiveDraft, Objective>;
  draft: ObjectiveDraft;
}

/** The people who can be chosen for a key result. */
const KEY_RESULT_PEOPLE = [
  ['ownerId', 'owner', 'Owner'],
  ['customerSuccessResponsiblePersonId', 'customerSuccessResponsiblePerson', 'Captain'],
] as const;

const KeyResults = observer(function KeyResults(props: PartProps & { branchId: string | null }) {
  const { form, draft, branchId } = props;
  const app = useApp();

  return (
    <FormSection title="Key Results">
      {draft.keyResults.map((row, index) => {
        const title = form.fieldOf(row, 'title', { label: `Key result ${index + 1}` });

        return (
          <div key={index} className="grid grid-cols-1 gap-3 sm:grid-cols-[1fr_9rem_9rem_auto] sm:items-end">
            <TextInput {...title} error={title.error ?? row.refusal} />
            {!draft.isTemplate && (
              <>
                <DateInput {...form.fieldOf(row, 'startOn', { label: 'Start' })} isClearable />
                <DateInput
                  {...form.fieldOf(row, 'endOn', { label: 'End' })}
                  tense="future"
                  since={row.startOn}
                  isClearable
                />
              </>
            )}
            {!row.saved && (
              <Btn
                icon="times"
                className="w-fit"
                aria-label={`Remove key result ${index + 1}`}
                onClick={() => (draft.keyResults = without(draft.keyResults, row))}
              />
            )}
            {/* Empty rows stay short. */}
            {!draft.isTemplate && !row.isUntouched && (
              <div className="grid grid-cols-1 gap-3 sm:col-span-full sm:grid-cols-2">
                {KEY_RESULT_PEOPLE.map(([name, part, label]) => (
                  <CaptainSelect
                    key={name}
                    {...form.fieldOf(row, name, { label: `${label} of key result ${index + 1}` })}
                    {...{ part, branchId }}
                  />
                ))}
              </div>
            )}
          </div>
        );
      })}
      <Btn
        icon="plus"
        className="w-fit"
        onClick={() => (draft.keyResults = [...draft.keyResults, new KeyResultDraft(app, {})])}
      >
        Add Key Result
      </Btn>
    </FormSection>
  );
});

const Interests = observer(function Interests({ form, draft }: PartProps) {
  const app = useApp();
  const { stakeholders } = useService(ClassificationOptions);

  return (
    <FormSection title="Stakeholders">
      {draft.interests.map((row, index) => (
        <div key={index} className="grid grid-cols-1 gap-3 sm:grid-cols-[1fr_10rem_auto] sm:items-end">
          <Select
            {...form.fieldOf(row, 'stakeholderClassificationId', { label: 'Stakeholder Classification' })}
            {...loadingProps(stakeholders)}
            blankLabel="Select"
            options={idOptions(stakeholders.value ?? [], 'title')}
          />
          <NumberInput {...form.fieldOf(row, 'interestDegree', { label: 'Interest (0 to 1)' })} />
          {!row.saved && (
            <Btn
              icon="times"
              className="w-fit"
              aria-label={`Remove stakeholder ${index + 1}`}
              onClick={() => (draft.interests = without(draft.interests, row))}
            />
          )}
        </div>
      ))}
      <Btn
        icon="plus"
        className="w-fit"
        onClick={() => (draft.interests = [...draft.interests, new InterestDraft(app, {})])}
      >
        Add Stakeholder
      </Btn>
    </FormSection>
  );
});
