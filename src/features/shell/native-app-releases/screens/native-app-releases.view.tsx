import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import type { ReleaseChannelDetails } from '@records/app-releases/native-app-release';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { NativeAppReleaseLoader } from '../native-app-release-loader';
import { ReleaseFormDialog } from '../release-form-dialog';

const STATUS_TONES: Record<string, Tone> = { released: 'green', rejected: 'red' };

export const NativeAppReleasesView = observer(function NativeAppReleasesView() {
  const { value, isLoading, errors, retry } = useService(NativeAppReleaseLoader).all;
  const { isAdmin } = useService(SessionUser);
  const [editing, setEditing] = useState<{ release: RecordOf<'native-app-release'> | null }>();

  const newestFirst = value
    ?.filter(({ isNew }) => !isNew)
    .toSorted((a, b) => Number(b.createdAt ?? 0) - Number(a.createdAt ?? 0));

  return (
    <PageLayout
      title="Native App Releases"
      icon="mobile"
      actions={
        isAdmin && (
          <Btn variant="primary" icon="plus" onClick={() => setEditing({ release: null })}>
            New Release
          </Btn>
        )
      }
    >
      <LoadedList
        from={{ value: newestFirst, isLoading, errors, retry }}
        empty={{ icon: 'mobile', title: 'No releases yet' }}
      >
        {(release) => (
          <ListItem
            title={`Build ${release.buildNumber ?? 'without a number'}`}
            subtitle={joinPresent([release.gitTag, release.gitSha?.slice(0, 8)], ' · ')}
            onClick={isAdmin ? () => setEditing({ release }) : undefined}
            aside={
              <span className="flex flex-col items-end gap-1 sm:flex-row">
                <StoreStatus store="Android" details={release.androidReleaseDetails} />
                <StoreStatus store="iOS" details={release.iosReleaseDetails} />
              </span>
            }
          />
        )}
      </LoadedList>

      {editing && <ReleaseFormDialog release={editing.release} onClose={() => setEditing(undefined)} />}
    </PageLayout>
  );
});

function StoreStatus({ store, details }: { store: string; details?: ReleaseChannelDetails }) {
  return (
    <Badge tone={details && (STATUS_TONES[details.status] ?? 'blue')}>
      {store}: {details ? formatKey(details.status) : 'Not submitted'}
    </Badge>
  );
}
