import { assign } from '@core/reactive/assign';
import { useNavigate } from '@core/router/use-route';
import { validates } from '@core/validation/validates';
import { sameTimeIn } from '@lib/dates/time-of-day';
import { PLATFORM_ZONE, isZone, type Zone } from '@lib/dates/zone';
import { isPresent } from '@lib/values/presence';
import { type PressRelease, PUBLISHING_PRECONDITIONS } from '@records/content/press-release';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { fieldLabel } from '@ui/forms/field-label';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const ZONES = Intl.supportedValuesOf('timeZone')
  .filter(isZone)
  .map((value) => ({
    value,
    label: value.replaceAll('_', ' '),
  }));

export const PressReleaseForm = observer(function PressReleaseForm({
  pressRelease,
}: {
  pressRelease: PressRelease;
}) {
  const navigate = useNavigate();
  const { isNew, releasedAt } = pressRelease;
  const zone = pressRelease.releasedAtTimeZoneId ?? PLATFORM_ZONE;

  const form = useForm({
    model: pressRelease,
    rules: ({ published }) =>
      published
        ? Object.fromEntries(PUBLISHING_PRECONDITIONS.map((name) => [name, validates.presence()]))
        : {},
    afterSubmit: ({ id }) => navigate('~press-releases.show', { params: { press_release_id: id } }),
  });
  const missing = PUBLISHING_PRECONDITIONS.filter((name) => !isPresent(pressRelease[name]));

  return (
    <Form form={form} onCancel={() => navigate(isNew ? '~press-releases' : '~press-releases.show')}>
      <FormSection>
        <TextInput {...form.field('headline')} takesFocus={isNew} />
        <TextInput {...form.field('subheadline')} />
        <TextArea {...form.field('body')} rows={12} hint="HTML, as the web site shows it." />
      </FormSection>

      <FormSection title="Release" columns={2}>
        <DateTimeInput {...form.field('releasedAt')} timeZoneId={zone} isClearable />
        <Select<Zone>
          {...form.field('releasedAtTimeZoneId', { label: 'Time zone' })}
          options={ZONES}
          onChange={(newZone) =>
            assign(pressRelease, {
              releasedAt: releasedAt && sameTimeIn(newZone, releasedAt, zone),
              releasedAtTimeZoneId: newZone,
            })
          }
        />
        <TextInput {...form.field('locationName')} hint="Opens the text, as in “Aurora, IL”." />
        <TextInput {...form.field('slug')} hint="The last part of its address on the web site." />
        <Checkbox
          {...form.field('published')}
          className="col-span-full"
          hint={
            missing.length > 0
              ? `Still needed to publish: ${missing.map((name) => fieldLabel(name).toLowerCase()).join(', ')}.`
              : 'Shows on the public web site.'
          }
        />
      </FormSection>
    </Form>
  );
});
