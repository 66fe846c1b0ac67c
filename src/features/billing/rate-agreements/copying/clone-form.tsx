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
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { describeNarrowing, describePeriod } from '../rates/narrowing';
import { type RateCopy, type RatePeriod, RatesCopyForm, type RatesCopyProps } from './rates-copy-form';
import { useOrganizationsLike } from './use-organizations';

export const CloneForm = observer(function CloneForm(props: RatesCopyProps) {
  const navigate = useNavigate();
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

  return (
    <Form form={form} submitLabel="Clone Agreement" onCancel={() => navigate('~rate-agreements.show')}>
      <FormSection
        title="New Agreement"
        description="It gets the rates below, for the dates that stand above them. Constraints are not cloned."
        columns={2}
      >
        <Select<string>
          {...form.field('organizationId', { label: labelPerspective })}
          {...loadingProps(organizations)}
          options={idOptions(organizations.value ?? [], 'companyName')}
          isDisabled={form.isSubmitting || Boolean(model.agreement)}
        />
        <TextInput {...form.field('name')} />
        <Switch {...form.field('activateOnSave', { label: 'Activate when saved' })} />
      </FormSection>

      {model.periods.map((period) => (
        <PeriodFields key={period.copies[0]?.sourceRate.id} {...{ form, model, period }} />
      ))}
    </Form>
  );
});

interface PeriodProps {
  form: HostForm;
  model: RatesCopyForm;
  period: RatePeriod;
}

const PeriodFields = observer(function PeriodFields({ form, model, period }: PeriodProps) {
  const { planningTimeZoneId } = useService(NavHierarchy);
  const time = {
    timeZoneId: period.source?.zone ?? planningTimeZoneId,
    firstBlankHour: 0,
    isClearable: true,
    isDisabled: form.isSubmitting || period.copies.some(({ newRate }) => newRate),
  } as const;
  const title = joinPresent(['Rates', describePeriod(period.source)], ' · ');

  return (
    <fieldset aria-label={title} className="min-w-0">
      <FormSection
        title={title}
        description={
          model.pricesTwice(period) &&
          'The present agreement has rates for the same shifts. Enter other dates here, or end its rates.'
        }
      >
        <FormGrid>
          <DateTimeInput {...form.fieldOf(period, 'minStart', { label: 'Earliest shift start' })} {...time} />
          <DateTimeInput
            {...form.fieldOf(period, 'maxStart', { label: 'Latest shift start' })}
            {...time}
            isUpperLimit
            tense="upcoming"
            since={period.minStart}
          />
        </FormGrid>
        {period.copies.map((copy) => (
          <RateCopyFields key={copy.sourceRate.id} {...{ form, model, copy }} />
        ))}
      </FormSection>
    </fieldset>
  );
});

const RateCopyFields = observer(function RateCopyFields({
  form,
  model,
  copy,
}: Omit<PeriodProps, 'period'> & { copy: RateCopy }) {
  const { label, shiftScope, adjustments, status } = copy.sourceRate;
  const isDisabled = form.isSubmitting || Boolean(copy.newRate);

  if (model.isOnlyForSource(copy))
    return (
      <p className="border-t pt-4 text-ink-muted">
        {`${label} is for certain drivers, shifts or cost codes, and is not cloned for another company.`}
      </p>
    );

  return (
    <fieldset
      aria-label={label}
      className="min-w-0 grid grid-cols-1 items-center gap-3 border-t pt-4 sm:grid-cols-3"
    >
      <Checkbox
        {...form.fieldOf(copy, 'isIncluded', { label })}
        isDisabled={isDisabled}
        // Tells rates of the same name apart. Their dates are above.
        hint={joinPresent(
          [status !== 'active' && formatKey(status), describeNarrowing(copy.sourceRate, '')],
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
