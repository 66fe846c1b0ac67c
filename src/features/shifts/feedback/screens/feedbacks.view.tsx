import type { LinkTarget } from '@core/router/link-target';
import { routeView } from '@core/router/route-view';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { authorOf } from '../feedback-item';
import { Rating } from '../rating';
import type { FeedbackGridFeedback } from '../records/shift-feedback-grid';
import { FeedbacksRoute, type FeedbacksScreen } from './feedbacks.route';

const SHOW = 'monitor.trucker-management.feedback.show';

const jobOf = (feedback: FeedbackGridFeedback) => feedback.tenderJobScheduleShift?.jobScheduleShift?.job;

function titleWithoutRows({ showsAll, isFiltered }: FeedbacksScreen) {
  if (showsAll) return 'No feedback yet';
  return isFiltered ? 'No feedback matches these filters' : 'No feedback today';
}

export const FeedbacksView = routeView(FeedbacksRoute, ({ route, screen, modelTask }) => {
  const formatWhen = useFormatWhen();

  const linkTo = (feedback: FeedbackGridFeedback): LinkTarget =>
    route.perspective === 'trucker'
      ? { to: `${TRUCKER}.${SHOW}`, params: { feedback_id: feedback.id } }
      : {
          to: `${CUSTOMER}.${SHOW}`,
          params: { customer_id: jobOf(feedback)?.customerId ?? '', feedback_id: feedback.id },
        };

  function showAllDays() {
    screen.changeParam('startOn', null);
    screen.changeParam('endOn', null);
  }

  return (
    <PageLayout
      title="Shift Feedback"
      subtitle="How drivers did on their shifts, in stars"
      icon="star"
      width="full"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'star',
          title: titleWithoutRows(screen),
          description:
            "Feedback is given on a shift's page, or raised automatically, as for a late check-in.",
          action: screen.filterValue('startOn') && <Btn onClick={showAllDays}>Show All Days</Btn>,
        }}
      >
        {(rows) => (
          <DataTable<FeedbackGridFeedback>
            title="Feedback"
            rows={rows}
            columns={[
              { header: 'Rating', cell: ({ rating }) => <Rating rating={rating} /> },
              {
                header: 'Reason',
                wraps: true,
                className: 'min-w-36',
                cell: (feedback) => (
                  <>
                    <TextLink {...linkTo(feedback)}>{feedback.reason?.name ?? 'No reason given'}</TextLink>
                    {feedback.note && <p className="line-clamp-2 text-ink-muted">{feedback.note}</p>}
                  </>
                ),
              },
              {
                header: 'Driver',
                cell: ({ tenderJobScheduleShift: shift }) => shift?.sellerOperationsContact?.name,
              },
              {
                header: 'Trailer',
                isWideOnly: true,
                cell: ({ tenderJobScheduleShift: shift }) => shift?.trailer?.number,
              },
              {
                header: 'Job',
                isWideOnly: true,
                className: 'min-w-32 whitespace-normal',
                cell: (feedback) => jobOf(feedback)?.jobProductionPlan?.formattedJobName,
              },
              {
                header: 'Shift',
                isWideOnly: true,
                cell: ({ tenderJobScheduleShift: shift }) =>
                  shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift), isDayOnly: true }),
              },
              { header: 'From', isWideOnly: true, cell: authorOf },
            ]}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
