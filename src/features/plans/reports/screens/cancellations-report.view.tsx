import { routeView } from '@core/router/route-view';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { FilterControl } from '@ui/filters/filter-control';
import { ProgressBar } from '@ui/loading/progress-bar';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { SUMMARIES, summarize } from '../cancellation-summaries';
import { CancellationsTable } from '../cancellations-table';
import { CancellationsReportRoute } from './cancellations-report.route';

const SUMMARY_OPTIONS = Object.keys(SUMMARIES).map((value) => ({ value, label: value }));

export const CancellationsReportView = routeView(CancellationsReportRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Cancellations"
    subtitle="Which plans were called off, and why"
    icon="ban"
    toolbar={
      <>
        <FilterControl screen={screen} name="startOn" place="bar" />
        <BtnGrp
          aria-label="Summary by"
          options={SUMMARY_OPTIONS}
          selected={screen.summary}
          onSelect={(by: string) => (screen.summaryBy = by)}
        />
        {(screen.isFiltered || screen.summary !== 'Reason') && (
          <Btn variant="ghost" onClick={() => screen.resetQuery()}>
            Reset
          </Btn>
        )}
      </>
    }
  >
    <LoadedItems
      from={modelTask}
      empty={{
        icon: 'ban',
        title: 'No cancelled plans',
        description: 'No plan of these days was cancelled.',
      }}
    >
      {(cancellations) => (
        <div className="grid grid-cols-1 gap-4">
          <Card title={`By ${screen.summary}`} subtitle={countOf(cancellations.length, 'cancellation')}>
            <CardBody className="grid gap-x-8 gap-y-4 sm:grid-cols-2">
              {summarize(cancellations, screen.summary).map(({ name, count }) => (
                <ProgressBar
                  key={name}
                  label={name}
                  value={count}
                  max={cancellations.length}
                  valueLabel={String(count)}
                />
              ))}
            </CardBody>
          </Card>
          <CancellationsTable cancellations={cancellations} />
        </div>
      )}
    </LoadedItems>
  </PageLayout>
));
