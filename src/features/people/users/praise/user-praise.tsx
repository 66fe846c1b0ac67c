import { useRoute } from '@core/router/use-route';
import { markdownText } from '@lib/markup/markdown-text';
import { joinPresent } from '@lib/text/join';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { observer } from 'mobx-react-lite';
import { UserPraiseRoute } from './user-praise.route';

const TABS = [
  { id: 'received', label: 'Praise Received' },
  { id: 'given', label: 'Praise Given' },
] as const;

/** Lists the praise that the page's user has received, or has given. */
export const UserPraise = observer(function UserPraise() {
  const { screen, modelTask } = useRoute(UserPraiseRoute);
  const isGiven = screen.selectedView === 'given';

  return (
    <Tabs
      aria-label="Praise"
      tabs={TABS}
      selected={isGiven ? 'given' : 'received'}
      onSelect={(id) => (screen.selectedView = id)}
    >
      <LoadedList
        aria-label="Praise"
        from={modelTask}
        empty={{ icon: 'thumbs-up', title: 'No praise yet', isCompact: true }}
      >
        {({ id, description, givenBy, recipients }) => (
          <ListItem
            link={{ to: 'browse.public-praises.show', params: { public_praise_id: id } }}
            title={markdownText(description) || 'Praise'}
            subtitle={joinPresent(
              isGiven ? ['To', recipients.map(({ name }) => name).join(', ')] : ['From', givenBy?.name],
              ' ',
            )}
          />
        )}
      </LoadedList>
    </Tabs>
  );
});
