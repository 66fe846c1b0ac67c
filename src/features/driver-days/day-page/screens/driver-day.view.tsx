import { routeView } from '@core/router/route-view';
import { AttachShift } from '@features/driver-days/attach-shift/attach-shift';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { onDemand } from '@ui/loading/on-demand';
import { Tabs } from '@ui/navigation/tabs';
import { RecordPage } from '@ui/page/record-page';
import { type ComponentType, useState } from 'react';
import { DayCalendar } from '../day-calendar';
import { DayTickets } from '../day-tickets';
import type { DayViewProps } from '../day-view-props';
import { TimeCardsSection } from '../time-cards-section';
import { DriverDayRoute } from './driver-day.route';

const DayLocations = onDemand(async () => (await import('../day-locations')).DayLocations);

const VIEWS = {
  time_cards: { label: 'Time Cards', View: TimeCardsSection },
  locations: { label: 'Locations', View: DayLocations },
  tickets: { label: 'Tickets', View: DayTickets },
  comments: { label: 'Comments', View: ({ driverDay }) => <CommentThread on={driverDay} /> },
  calendar: { label: 'Calendar', View: DayCalendar },
} satisfies Record<string, { label: string; View: ComponentType<DayViewProps> }>;

type ViewName = keyof typeof VIEWS;

const TABS = Object.entries(VIEWS).map(([id, { label }]) => ({ id: id as ViewName, label }));

export const DriverDayView = routeView(DriverDayRoute, ({ screen, modelTask }) => {
  const [isAttaching, setIsAttaching] = useState(false);
  const view: ViewName = screen.selectedView in VIEWS ? (screen.selectedView as ViewName) : 'time_cards';
  const { View }: { View: ComponentType<DayViewProps> } = VIEWS[view];

  return (
    <RecordPage
      from={modelTask}
      title="Driver Day"
      icon="driver-day"
      width="full"
      header={(day) => ({
        title: day.driver?.name ?? 'Driver Day',
        subtitle: joinPresent(
          [
            formatDay(day.startOn, 'dddd, MMMM D'),
            day.trucker?.companyName,
            day.tractor?.number && `Tractor ${day.tractor.number}`,
            day.trailer?.number && `Trailer ${day.trailer.number}`,
          ],
          ' · ',
        ),
        actions: day.canCurrentUserEdit && !isAttaching && (
          <Btn icon="plus" onClick={() => setIsAttaching(true)}>
            Attach Shift
          </Btn>
        ),
      })}
    >
      {(driverDay) => (
        <div className="grid grid-cols-1 gap-4">
          {isAttaching && (
            <AttachShift
              driverDay={driverDay}
              onCancel={() => setIsAttaching(false)}
              afterSave={() => {
                setIsAttaching(false);
                modelTask.reload();
              }}
            />
          )}
          <Tabs
            aria-label="Parts of the day"
            tabs={TABS}
            selected={view}
            onSelect={(name) => (screen.selectedView = name)}
          >
            <View driverDay={driverDay} screen={screen} reload={modelTask.reload} />
          </Tabs>
        </div>
      )}
    </RecordPage>
  );
});
