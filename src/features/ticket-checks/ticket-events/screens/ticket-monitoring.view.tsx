import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { formatKey } from '@lib/labels/key-labels';
import { toggled } from '@lib/lists/membership';
import { UiStorage } from '@platform/storage/ui-storage';
import { ListFilters } from '@ui/filters/list-filters';
import { Checkbox } from '@ui/inputs/checkbox';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { TicketEventsTable } from '../ticket-events-table';
import { TicketMonitoringRoute } from './ticket-monitoring.route';

const SETTINGS = 'materialTransactionMonitoringSettings';
const EVENT_TYPES = ['start_work', 'stop_work'];
const EVENT_KINDS = ['load', 'pour', 'unload'];

const EVENT_FILTERS = [
  { key: 'selectedEventTypes', label: 'Event Types:', options: EVENT_TYPES },
  { key: 'selectedEventKinds', label: 'Event Kinds:', options: EVENT_KINDS },
] as const;

export const TicketMonitoringView = routeView(TicketMonitoringRoute, ({ screen, modelTask }) => {
  useRefreshWhileShown(modelTask, { every: WHEN_USER_RETURNS });
  const storage = useService(UiStorage);
  const settings = {
    selectedEventTypes: EVENT_TYPES,
    selectedEventKinds: EVENT_KINDS,
    ...storage.get<Record<string, string[]>>(SETTINGS),
  };

  return (
    <PageLayout
      title="Ticket Monitoring"
      subtitle="Each load, with the work recorded for it at the sites"
      icon="material-transaction"
      width="full"
      toolbar={
        <div className="flex w-full flex-wrap items-center gap-x-6 gap-y-3">
          <ListFilters screen={screen} />
          {EVENT_FILTERS.map(({ key, label, options }) => (
            <div key={key} className="flex flex-wrap items-center gap-3">
              <span className="text-ink-muted">{label}</span>
              {options.map((option) => (
                <Checkbox
                  key={option}
                  label={formatKey(option)}
                  value={settings[key].includes(option)}
                  onChange={() =>
                    storage.set(SETTINGS, { ...settings, [key]: toggled(settings[key], option) })
                  }
                />
              ))}
            </div>
          ))}
        </div>
      }
    >
      <LoadedItems
        from={modelTask}
        empty={{ icon: 'material-transaction', title: 'No tickets on these days' }}
      >
        {(tickets) => (
          <TicketEventsTable
            canDelete
            tickets={tickets}
            showsEvent={({ eventType, eventKind }) =>
              settings.selectedEventTypes.includes(eventType ?? '') &&
              settings.selectedEventKinds.includes(eventKind ?? '')
            }
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
