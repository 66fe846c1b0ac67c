import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { MeetingRow } from '../lists/meeting-row';
import { MeetingsRoute } from './meeting-lists.route';

export const MeetingsView = routeView(MeetingsRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Meetings"
    icon="meeting"
    actions={
      <BtnLinkTo to="~meetings.new" variant="primary" icon="plus">
        New Meeting
      </BtnLinkTo>
    }
    toolbar={
      <ListFilters screen={screen}>
        <Switch label="Compact" value={screen.isCompact} onChange={(isOn) => (screen.isCompact = isOn)} />
      </ListFilters>
    }
  >
    <LoadedList
      aria-label="Meetings"
      from={modelTask}
      empty={{
        icon: 'meeting',
        title: 'No meetings on these days',
        description: 'Choose other days, or add a meeting.',
      }}
    >
      {(meeting) => <MeetingRow meeting={meeting} showsDescription={!screen.isCompact} />}
    </LoadedList>
  </PageLayout>
));
