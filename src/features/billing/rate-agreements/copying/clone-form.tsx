import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { HostForm } from '@features/billing/shift-scopes/criterion-props';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { scopedPerspective } from '@session/perspectives/scoped-perspective';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { describeNarrowing } from '../rates/narrowing';
import { type RateCopy, RatesCopyForm, type RatesCopyProps } from './rates-copy-form';
import { useOrganizationsLike } from './use-organizations';

export const CloneForm = observer(function CloneForm(props: RatesCopyProps) {
  const navigate = useNavigate();
  const { branchTimeZoneId } = useService(NavHierarchy);
  const { perspective, labelPerspective } = scopedPerspective(props.party);
  const organizations = useOrganizationsLike(props.party);
  const model = useViewState(RatesCopyForm, props);

  const form = useForm({
    model,
    submit: () => model.save(),
    afterSubmit: (_, { id }) =>
      navigate('~rate-agreements.show', {
        params: { [`${perspective}_id`]: model.organizationId ?? '', rate_agreement_id: id },
      }),
  });

  const time = { timeZoneId: branchTimeZoneId, blankMeridiem: 'AM', isClearable: true } as const;

  return (
    <Form form={form} submitLabel="Clone Agreement" onCancel={() => navigate('~rate-agreements.show')}>
      <FormSection
        title="New Agreement"
        description="It gets the rates below. A date entered here replaces theirs. Constraints are not cloned."
        columns={2}
      >
        <Select<string>
          {...form.field('organizationId', { label: labelPerspective })}
          {...loadingProps(organizations)}
          options={idOptions(organizations.value ?? [], 'companyName')}
          isDisabled={form.isSubmitting || Boolean(model.agreement)}
        />
        <TextInput {...form.field('name')} />
        <DateTimeInput {...form.field('minStart', { label: 'Earliest shift start' })} {...time} />
        <DateTimeInput {...form.field('maxStart', { label: 'Latest shift start' })} {...time} isUpperLimit />
        <Switch {...form.field('activateOnSave', { label: 'Activate when saved' })} />
      </FormSection>

      {model.rates.length > 0 && (
        <FormSection title="Rates">
          {model.rates.map((copy) => (
            <RateCopyFields key={copy.sourceRate.id} form={form} copy={copy} />
          ))}
        </FormSection>
      )}
    </Form>
  );
});

const RateCopyFields = observer(function RateCopyFields({ form, copy }: { form: HostForm; copy: RateCopy }) {
  const { label, shiftScope, adjustments, status } = copy.sourceRate;
  const isDisabled = form.isSubmitting || Boolean(copy.newRate);

  return (
    <fieldset
      aria-label={label}
      className="min-w-0 grid grid-cols-1 items-center gap-3 border-t pt-4 sm:grid-cols-3"
    >
      <Checkbox
        {...form.fieldOf(copy, 'isIncluded', { label })}
        isDisabled={isDisabled}
        // After a year, several are mostly called alike.
        hint={joinPresent(
          [status !== 'active' && formatKey(status), describeNarrowing(copy.sourceRate)],
          ' · ',
        )}
      />
      {copy.isIncluded && (
        <>
          <NumberInput {...form.fieldOf(copy, 'pricePerUnit')} isLabelHidden prefix="$" allowsNegative />
          <div className="flex flex-wrap gap-x-4">
            {shiftScope && (
              <Checkbox
                {...form.fieldOf(copy, 'copyShiftScopes', { label: 'Criteria' })}
                isDisabled={isDisabled}
              />
            )}
            {adjustments.length > 0 && (
              <Checkbox
                {...form.fieldOf(copy, 'copyAdjustments', { label: 'Adjustments' })}
                isDisabled={isDisabled}
              />
            )}
          </div>
        </>
      )}
    </fieldset>
  );
});
