import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { GROUPINGS, type GroupKey } from '../line-item-groups';
import { LineItemTree, hoursOf } from '../line-item-tree';
import { LineItemsRoute } from './line-items.route';

const GROUP_KEYS = Object.keys(GROUPINGS) as GroupKey[];

export const LineItemsView = routeView(LineItemsRoute, ({ route, screen, modelTask }) => {
  useRefreshWhileShown(modelTask, { every: WHEN_USER_RETURNS });
  const { filteredTimeSheetLineItems: lineItems, groupBy } = route;

  return (
    <ReportPage
      title="Time Sheet Line Items"
      subtitle="What crews and machines spent their hours on"
      icon="time-sheet"
      toolbar={<ListFilters screen={screen} />}
      from={modelTask}
      isEmpty={() => lineItems.length === 0}
      empty={{ title: 'No line items', description: 'Try other dates or fewer filters.' }}
    >
      {(all) => (
        <>
          <Figures>
            <CardCell label="Hours">{formatNumber(hoursOf(lineItems), { precision: 2 })}</CardCell>
            <CardCell label="Time sheets">{uniq(lineItems.map((item) => item.timeSheetId)).length}</CardCell>
            <CardCell label="Line items">{lineItems.length}</CardCell>
          </Figures>
          <div className="flex flex-wrap items-center gap-2">
            <span className="text-sm text-ink-muted">Group by</span>
            {GROUP_KEYS.map((key) => (
              <BtnToggle
                key={key}
                size="sm"
                isActive={groupBy.includes(key)}
                activeTitle={`${groupBy.indexOf(key) + 1}. ${GROUPINGS[key].title}`}
                onClick={() => (route.groupBy = toggled(groupBy, key))}
              >
                {GROUPINGS[key].title}
              </BtnToggle>
            ))}
          </div>
          <LineItemTree
            key={groupBy.join()}
            title="Line Items"
            lineItems={lineItems}
            all={all}
            groupBy={groupBy}
          />
        </>
      )}
    </ReportPage>
  );
});
