import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isValidDate } from '@lib/dates/instant';
import { compact } from '@lib/values/presence';
import { RELEASE_STATUSES, type ReleaseChannelDetails } from '@records/app-releases/native-app-release';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

interface Props {
  /** Null for a new release. */
  release: RecordOf<'native-app-release'> | null;
  onClose: () => void;
}

const STATUS_OPTIONS = keyOptions<string>(RELEASE_STATUSES);
const DEFAULT_STATUS = 'submitted';

export const ReleaseFormDialog = observer(function ReleaseFormDialog({ release, onClose }: Props) {
  const store = useService(Store);
  const { timeZoneId } = useService(NavHierarchy);

  const form = useForm({
    model: useFormValues({
      gitTag: release?.gitTag ?? '',
      gitSha: release?.gitSha ?? '',
      buildNumber: release?.buildNumber ?? '',
      androidLastSubmittedAt: submittedAtOf(release?.androidReleaseDetails),
      androidStatus: release?.androidReleaseDetails?.status ?? DEFAULT_STATUS,
      iosLastSubmittedAt: submittedAtOf(release?.iosReleaseDetails),
      iosStatus: release?.iosReleaseDetails?.status ?? DEFAULT_STATUS,
    }),
    rules: () => ({ buildNumber: validates.presence() }),
    isNew: !release,
    submit(values) {
      const { androidLastSubmittedAt, androidStatus, iosLastSubmittedAt, iosStatus, ...build } = editsOf(
        values,
        release,
      );
      const isAndroidEdited = androidLastSubmittedAt !== undefined || androidStatus !== undefined;
      const isIosEdited = iosLastSubmittedAt !== undefined || iosStatus !== undefined;
      const releaseChannelDetails = compact([
        isAndroidEdited
          ? entryFor('google-play-store', values.androidLastSubmittedAt, values.androidStatus)
          : release?.androidReleaseDetails,
        isIosEdited
          ? entryFor('apple-app-store', values.iosLastSubmittedAt, values.iosStatus)
          : release?.iosReleaseDetails,
      ]);

      return saveValues(release ?? store.create('native-app-release', {}), {
        ...build,
        ...((isAndroidEdited || isIosEdited) && { releaseChannelDetails }),
      });
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={release ? 'Edit Release' : 'New Release'} onClose={onClose}>
      <FormSection columns={2}>
        <TextInput {...form.field('buildNumber')} takesFocus />
        <TextInput {...form.field('gitTag')} />
        <TextInput {...form.field('gitSha', { label: 'Git SHA' })} className="col-span-full" />
      </FormSection>

      {(['android', 'ios'] as const).map((platform) => (
        <FormSection key={platform} title={platform === 'ios' ? 'App Store' : 'Google Play'}>
          <DateTimeInput
            {...form.field(`${platform}LastSubmittedAt`, { label: 'Last Submitted' })}
            timeZoneId={timeZoneId}
            isClearable
          />
          {form.model[`${platform}LastSubmittedAt`] && (
            <Select {...form.field(`${platform}Status`, { label: 'Status' })} options={STATUS_OPTIONS} />
          )}
        </FormSection>
      ))}
    </FormDialog>
  );
});

function submittedAtOf(details: ReleaseChannelDetails | undefined): Date | null {
  return details && isValidDate(details.last_submitted_at) ? new Date(details.last_submitted_at) : null;
}

/** A store has an entry only once the build has been submitted to it. */
function entryFor(
  channel: ReleaseChannelDetails['channel'],
  submittedAt: Date | null,
  status: string,
): ReleaseChannelDetails | null {
  return submittedAt && { channel, last_submitted_at: submittedAt.toISOString(), status };
}
