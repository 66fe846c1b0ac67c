import { useRoute } from '@core/router/use-route';
import { mapLoadable } from '@core/tasks/loadable';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { MembershipRoute } from './membership.route';

/** When one of a trucker's people cannot be scheduled. */
export const TimeOffView = observer(function TimeOffView() {
  const { modelTask } = useRoute(MembershipRoute);
  const formatDateTime = useFormatDateTime();

  return (
    <PageLayout title="Time Off" subtitle={modelTask.value?.user?.name} icon="calendar" width="narrow">
      <LoadedList
        aria-label="Time off"
        from={mapLoadable(modelTask, ({ user }) =>
          sortByDescending(user?.resourceUnavailabilities, 'startAt'),
        )}
        empty={{
          icon: 'calendar',
          title: 'No time off',
          description: 'Times in which this person cannot be scheduled show here.',
        }}
      >
        {({ startAt, endAt, description, createdBy }) => (
          <ListItem
            title={`${formatDateTime(startAt, 'lll')} to ${formatDateTime(endAt, 'lll')}`}
            subtitle={description}
            aside={createdBy && `Entered by ${createdBy.name}`}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
