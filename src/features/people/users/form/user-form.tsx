import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { addHours } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { type User, VERBOSE_LOGGING_END_AT_HOURS } from '@records/users/user';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LanguageChoice } from './language-choice';
import { PushableDevices } from './pushable-devices';

const TIME_ZONE_OPTIONS = Intl.supportedValuesOf('timeZone').map((value) => ({
  value,
  label: value.replaceAll('_', ' '),
  isName: true,
}));

export const UserForm = observer(function UserForm({ user }: { user: User }) {
  const navigate = useNavigate();
  const sessionUser = useService(SessionUser);
  const hidesContacts = sessionUser.isPeersContactInfoHidden && user.id !== sessionUser.userId;
  const { fromNow } = useService(DateTimeFormatter);
  const devices = useViewState(PushableDevices, { userId: user.id });
  const language = useViewState(LanguageChoice, { user });

  // Remembers the value at opening. Otherwise, administrators who untick their own box could not tick it again.
  const [wasAdmin] = useState(sessionUser.isAdmin);

  const form = useForm({
    model: user,
    *submit(): Flow {
      yield* user.save();
      yield* language.save();
      yield* devices.save();
    },
    afterSubmit: () => navigate('browse.users.show', { params: { user_id: user.id } }),
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={() => navigate(user.id ? 'browse.users.show' : 'browse.users')}
    >
      <FormSection columns={2}>
        <TextInput {...form.field('name')} takesFocus={user.isNew} />
        <Select
          {...form.field('timeZoneId', { label: 'Time zone' })}
          options={TIME_ZONE_OPTIONS}
          selectedLabel={user.timeZoneId ?? undefined}
          isClearable
        />
        {!hidesContacts && (
          <>
            <TextInput {...form.field('emailAddress', { blankAsNull: true })} type="email" />
            <TextInput {...form.field('mobileNumber', { blankAsNull: true })} type="tel" />
          </>
        )}
        <RecordPicker
          label="Language"
          hint="Translates the screens of drivers and crews, and everybody's menus."
          model="language"
          from={language.languages}
          labelOf="name"
          value={language.languageId}
          isDisabled={form.isSubmitting}
          blankLabel="As on the device"
          isClearable
          onChange={language.choose}
        />
      </FormSection>

      {!user.isNew && (
        <FormSection title="Push Notifications">
          <LoadedItems
            from={devices.offered}
            isInset={false}
            empty={{ icon: 'mobile', title: 'No phone can receive them yet', className: 'min-h-0 p-0' }}
          >
            {(phones) => (
              <div className="grid gap-3">
                {phones.map((phone) => (
                  <Checkbox
                    key={phone.id}
                    label={
                      joinPresent([phone.lastDeviceInfo?.manufacturer, phone.lastDeviceInfo?.model], ' ') ||
                      'Unknown device'
                    }
                    hint={phone.lastActiveAt && `Last active ${fromNow(phone.lastActiveAt)}`}
                    value={devices.optedInIds.includes(phone.id)}
                    onChange={() => devices.toggle(phone.id)}
                  />
                ))}
              </div>
            )}
          </LoadedItems>
        </FormSection>
      )}

      <FormSection title="Account">
        {wasAdmin && (
          <Checkbox
            {...form.field('isAdmin', { label: 'Administrator' })}
            hint="May see and change everything, in every organization."
          />
        )}
        <VerboseLogging user={user} />
      </FormSection>
    </Form>
  );
});

const VerboseLogging = observer(function VerboseLogging({ user }: { user: User }) {
  const clock = useService(Clock);

  function toggle(isOn: boolean) {
    user.xVerboseLoggingEndAt = isOn ? addHours(clock.now(), VERBOSE_LOGGING_END_AT_HOURS) : null;
  }

  return (
    <Checkbox
      label="Verbose logging"
      hint={`Keeps detailed logs for support, for ${VERBOSE_LOGGING_END_AT_HOURS} hours.`}
      value={!!user.xVerboseLoggingEndAt && user.xVerboseLoggingEndAt > clock.now()}
      onChange={toggle}
    />
  );
});
