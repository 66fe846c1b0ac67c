import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { saveValues } from '@data/persistence/save-values';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { CommentForm } from '@features/record-controls/comments/comment-form';
import { formatDay, formatInZone } from '@lib/dates/format-in-zone';
import { splitCommaList } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { computeStartAt } from '@records/plans/plan-start';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { TextArea } from '@ui/inputs/text-area';
import { MapLink } from '@ui/navigation/map-link';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MixDesignInForce } from '../mix-design-in-force';
import { groupedRows, type RequirementRow } from '../requirement-rows';
import { QualityControlRequirementsRoute } from './quality-control-requirements.route';

export const QualityControlRequirementsView = routeView(
  QualityControlRequirementsRoute,
  ({ route, screen, modelTask }) => {
    // An inspector may still have the page of the morning open, and would drive to a job that is cancelled.
    useRefreshWhileShown(modelTask, { every: 5 * 60_000 });

    return (
      <ReportPage
        title="Quality Control Requirements"
        subtitle="Which tests the plans ask for, and when"
        icon="flask"
        width="full"
        toolbar={<ListFilters screen={screen} />}
        notice={
          <NightJobs
            planFilter={{ broker: route.param('branch_id') }}
            narrow={(plans) => route.withRequirements(plans)}
            day={screen.period.startOn}
            onShow={(startOn) => assign(screen, { startOn, endOn: screen.period.endOn })}
          />
        }
        from={modelTask}
        isEmpty={(plans) => screen.rowsOf(plans).length === 0}
        empty={emptyOrNoMatches(screen, {
          title: 'No requirements in these days',
          description: 'They are set on the materials of a plan.',
        })}
      >
        {(plans) => (
          <KeepsEntries
            items={groupedRows(screen.rowsOf(plans), splitCommaList(screen.groupings))}
            keyOf={([heading]) => heading}
          >
            {([heading, rows]) => <Requirements heading={heading} rows={rows} />}
          </KeepsEntries>
        )}
      </ReportPage>
    );
  },
);

/** Without this check, a plan that has no start time of its own would seem to start at midnight. */
const startOf = (plan: RequirementRow['plan']) =>
  plan.startTime ? computeStartAt(plan) : plan.jobSiteStartAt;

const Requirements = observer(function Requirements({
  heading,
  rows,
}: {
  heading: string;
  rows: readonly RequirementRow[];
}) {
  const zone = useService(DateTimeFormatter).zoneFor();
  const time = (at: Maybe<Date>, plan: RequirementRow['plan']) =>
    formatInZone(at, zoneOf(plan) === zone ? 'LT' : 'LT z', zone);

  return (
    <DataTable
      title={heading || 'Requirements'}
      isExportable
      rows={rows}
      rowKey={({ requirement }) => requirement.id}
      rowOptions={({ plan }) => (isCalledOff(plan) ? { className: 'line-through opacity-60' } : {})}
      details={{
        labelOf: ({ requirement, plan }) =>
          `${requirement.qualityControlClassification?.name ?? 'Requirement'} of ${plan.jobName ?? 'plan'}`,
        render: (row) => <RowDetails row={row} />,
      }}
      columns={[
        { header: 'QC Type', value: ({ requirement }) => requirement.qualityControlClassification?.name },
        {
          header: 'Job',
          className: 'min-w-24 whitespace-normal',
          value: ({ plan }) => plan.jobName,
          // An export does not cross the row out, so a text must say it.
          cell: ({ plan }) => (
            <>
              {plan.jobName} <SetbackBadge plan={plan} />
            </>
          ),
        },
        { header: 'Planner', isWideOnly: true, value: ({ plan }) => plan.planner?.name },
        {
          header: 'Day',
          value: ({ plan }) => plan.startOn,
          cell: ({ plan }) => formatDay(plan.startOn, 'ddd, MMM D'),
        },
        {
          header: 'Start',
          isWideOnly: true,
          value: ({ plan }) => startOf(plan),
          cell: ({ plan }) => time(startOf(plan), plan),
        },
        {
          header: 'End',
          isWideOnly: true,
          value: ({ plan }) => plan.endAt,
          cell: ({ plan }) => time(plan.endAt, plan),
        },
        { header: 'Job Site', isWideOnly: true, value: ({ plan }) => plan.jobSite?.name },
        {
          header: 'Job Site Address',
          isWideOnly: true,
          value: ({ plan }) => plan.jobSite?.addressFormatted,
          cell: ({ plan }) => <Address site={plan.jobSite} />,
        },
        { header: 'Material Site', isWideOnly: true, value: ({ material }) => material.materialSite?.name },
        {
          header: 'Material Site Address',
          isWideOnly: true,
          value: ({ material }) => material.materialSite?.addressFormatted,
          cell: ({ material }) => <Address site={material.materialSite} />,
        },
        { header: 'Material', isWideOnly: true, value: ({ material }) => material.displayName },
        {
          header: 'Quantity',
          isWideOnly: true,
          type: 'number',
          format: { type: 'default' },
          value: ({ material }) => material.quantity,
        },
        {
          header: 'Note',
          isWideOnly: true,
          className: 'whitespace-normal min-w-64',
          value: ({ requirement }) => requirement.note,
          cell: ({ requirement }) => (
            <InlineEditor
              label="Note"
              value={requirement.note ?? ''}
              save={(note) => saveValues(requirement, { note })}
            >
              {(field) => <TextArea {...field} takesFocus />}
            </InlineEditor>
          ),
        },
      ]}
    />
  );
});

interface Site {
  addressFormatted?: string | null;
  addressLatitude?: string | null;
  addressLongitude?: string | null;
}

function Address({ site }: { site: Site | null }) {
  return site?.addressLatitude && site.addressLongitude ? (
    <MapLink latitude={site.addressLatitude} longitude={site.addressLongitude}>
      {site.addressFormatted}
    </MapLink>
  ) : (
    site?.addressFormatted
  );
}

const RowDetails = observer(function RowDetails({ row }: { row: RequirementRow }) {
  const flashMessages = useService(FlashMessages);
  const [isCommenting, setIsCommenting] = useState(false);

  return (
    <div className="grid max-w-xl grid-cols-1 gap-3 p-gutter">
      <MixDesignInForce {...row} />
      {isCommenting ? (
        <CommentForm
          on={row.plan}
          afterSave={() => {
            flashMessages.success('Added comment');
            setIsCommenting(false);
          }}
        />
      ) : (
        <Btn size="sm" className="justify-self-start" onClick={() => setIsCommenting(true)}>
          Comment on Plan
        </Btn>
      )}
    </div>
  );
});
