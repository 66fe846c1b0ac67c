import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

/** The time sheets of a plan's laborers and machines, each a link to its own page. */
export const CrewSheets = observer(function CrewSheets({ planId }: { planId: string }) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();

  const sheets = useComputedTask(planId, function* (id) {
    const crew = yield* queryAll.perform('crew-requirement', {
      filter: { job_production_plan: id },
      include: 'resource',
    });
    if (crew.length === 0) return [];

    const found = yield* queryAll.perform('time-sheet', {
      filter: { subject: `CrewRequirement|${crew.map((each) => each.id).join('+')}` },
    });

    return found.map((sheet) => ({
      id: sheet.id,
      sheet,
      requirement: crew.find((each) => each.id === sheet.subjectId),
    }));
  });

  return (
    <Card title="Time Sheets" icon="time-sheet" shouldAnimate={false}>
      <LoadedList
        aria-label="Time sheets"
        from={sheets}
        empty={{ title: 'The crew has no time sheets yet', isCompact: true }}
      >
        {({ sheet, requirement }) => (
          <ListItem
            link={{ to: 'browse.time-sheets.show', params: { time_sheet_id: sheet.id } }}
            title={nameOf(requirement?.resource) ?? 'Time sheet'}
            subtitle={joinPresent(
              [sheet.startAt, sheet.endAt].map((at) => formatDateTime(at, 'lll')),
              ' – ',
            )}
            aside={<StatusBadge status={sheet.status} />}
          />
        )}
      </LoadedList>
    </Card>
  );
});

function nameOf(resource: Maybe<RecordOf<'laborer' | 'equipment'>>): Maybe<string> {
  return resource?.isA('laborer') ? resource.user?.name : resource?.nickname;
}
