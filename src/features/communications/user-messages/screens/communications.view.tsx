import { routeView } from '@core/router/route-view';
import { containsText } from '@lib/text/search';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { useState } from 'react';
import { useMessageTime } from '../message-time';
import { CommunicationsRoute } from './communications.route';

/** Shorter texts do not narrow the list. */
const MIN_SEARCH_LENGTH = 4;

export const CommunicationsView = routeView(CommunicationsRoute, ({ screen, modelTask }) => {
  const messageTime = useMessageTime();
  const [searchTerm, setSearchTerm] = useState('');
  const isSearching = searchTerm.length >= MIN_SEARCH_LENGTH;

  const shown = isSearching
    ? modelTask.records.filter(
        ({ details }) => details?.mail_text && containsText(details.mail_text, searchTerm),
      )
    : modelTask.records;

  return (
    <PageLayout
      title="Communications"
      icon="envelope"
      width="narrow"
      toolbar={
        <>
          <SearchInput label="Search the loaded messages" value={searchTerm} onSearch={setSearchTerm} />
          <ListFilters screen={screen} />
        </>
      }
    >
      <LoadedList
        aria-label="Communications"
        from={modelTask}
        items={shown}
        empty={
          isSearching
            ? { icon: 'search', title: 'No loaded message says that' }
            : emptyOrNoMatches(screen, {
                icon: 'envelope',
                title: 'No messages yet',
                description: 'E-mails and text messages to this user are kept here.',
              })
        }
      >
        {(message) => (
          <ListItem
            icon={message.messageType === 'Email' ? 'envelope' : 'comment'}
            tone={message.hasErrors ? 'red' : undefined}
            link={{ to: '~communications.show', params: { communication_id: message.id } }}
            title={message.details?.mail_text?.split('\n')[0] || 'Text message'}
            subtitle={
              <Facts of={[messageTime(message.messageSentAt), message.hasErrors && 'Not delivered']} />
            }
            aside={<StatusBadge status={message.deliveryStatus} />}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
