import { useNavigate, useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { isBefore, isSameInstant } from '@lib/dates/compare-dates';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { CertificationMetadata } from '@records/certifications/certification-metadata';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { StartOfDayInput } from '@ui/dates/start-of-day-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { RecordSelect } from '@ui/selects/record-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { checkMayEdit } from './check-may-edit';
import { yearAfter } from './year-after';

interface Props {
  certification: RecordOf<'certification'>;
}

export const CertificationForm = observer(function CertificationForm({ certification }: Props) {
  const zone = zoneOf(certification);
  const broker = useParam('branch_id');
  const navigate = useNavigate();
  const { metadata } = useService(CertificationMetadata);

  const types = useQueryAll('certification-type', { filter: { broker, 'can-apply-to': 'Trucker' } });

  const form = useForm({
    model: certification,
    rules: ({ effectiveAt: start, expiresAt: end }) => ({
      expiresAt: [
        validates.inline(() => !isBefore(end, start) || 'Must not be before it takes effect'),
        // For a renewal that begins on June 15, "6/15" is read as that same day.
        validates.inline(() => !isSameInstant(end, start) || 'That is the day on which it takes effect.', {
          isWarning: true,
        }),
      ],
    }),
    *submit() {
      yield* checkMayEdit(certification);
      return yield* certification.save();
    },
    afterSubmit: () => navigate('~certifications.show', { params: { certification_id: certification.id } }),
  });

  const { effectiveAt } = certification;
  const startField = form.field('effectiveAt', { label: 'Effective at' });
  const expiresAt = form.field('expiresAt', { label: 'Expires at' });

  /** Proposes that the certification expires after a year, unless the user has chosen another end. */
  const setEffectiveAt = (start: Date | null) => {
    const proposed = effectiveAt && yearAfter(effectiveAt, zone);
    const canPropose = !certification.expiresAt || isSameInstant(certification.expiresAt, proposed);
    const mayExpire = certification.certificationType?.requiresExpiration !== false;

    startField.onChange(start);
    if (start && canPropose && mayExpire) expiresAt.onChange(yearAfter(start, zone));
  };

  return (
    <Form
      form={form}
      onCancel={() => navigate(certification.id ? '~certifications.show' : '~certifications')}
    >
      <FormSection columns={2}>
        <RecordSelect
          {...form.field('certificationType')}
          records={sortBy(types.value, 'name')}
          hint={
            types.value?.length === 0
              ? 'The branch has no types of certification yet. It adds them under Certification Types.'
              : undefined
          }
          {...loadingProps(types)}
          labelOf="name"
        />
        <Select
          {...form.field('status')}
          {...loadingProps(metadata)}
          options={keyOptions(certification.newStatuses)}
          selectedLabel={formatKey(certification.status)}
        />

        <StartOfDayInput {...startField} onChange={setEffectiveAt} timeZoneId={zone} isClearable />
        <div className="space-y-1.5">
          <StartOfDayInput {...expiresAt} timeZoneId={zone} tense="future" isClearable />
          {effectiveAt && (
            <Btn
              variant="ghost"
              size="sm"
              icon="calendar-clock"
              onClick={() => expiresAt.onChange(yearAfter(effectiveAt, zone))}
            >
              Expire after one year
            </Btn>
          )}
        </div>
      </FormSection>

      {certification.isNew && <p className="text-ink-muted">You can attach files once it is saved.</p>}
    </Form>
  );
});
