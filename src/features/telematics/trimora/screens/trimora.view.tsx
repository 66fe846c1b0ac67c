import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { BranchRoute } from '@session/perspectives/branch-route';
import { ServerErrors } from '@ui/errors/server-errors';
import { LoadingRows } from '@ui/loading/loading-rows';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { Comparison } from '../comparison';
import { ParametersForm } from '../parameters-form';
import { Trimora } from '../trimora';
import { TrimoraRoute } from './trimora.route';

const BULLET_POINTS = [
  'Visualized workable paving days using historical weather data.',
  'Adjust parameters to revise statistics.',
  'Compare between Trimoras.',
];

export const TrimoraView = routeView(TrimoraRoute, ({ screen }) => (
  <PageLayout title="Trimora" icon="calendar-days" width="full">
    <ul className="list-disc pl-5 text-ink-muted">
      {BULLET_POINTS.map((point) => (
        <li key={point}>{point}</li>
      ))}
    </ul>
    <Loaded from={useRoute(BranchRoute).modelTask}>
      {(branch) => <Statistics branch={branch} ids={screen.ids} setIds={(ids) => (screen.ids = ids)} />}
    </Loaded>
  </PageLayout>
));

interface Props {
  branch: RecordOf<'broker'>;
  ids: string;
  setIds: (ids: string) => void;
}

const Statistics = observer(function Statistics(props: Props) {
  const trimora = useViewState(Trimora, props);
  const { getStatistic, statistics } = trimora;

  return (
    <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[22rem_minmax(0,1fr)]">
      <div className="max-xl:order-last">
        <ParametersForm trimora={trimora} />
      </div>
      <div className="flex min-w-0 flex-col gap-4">
        <ServerErrors errors={getStatistic.serverErrors} onRetry={getStatistic.start} />
        {statistics.length > 0 && <Comparison trimora={trimora} />}
        {statistics.length === 0 && getStatistic.isRunning && <LoadingRows count={6} />}
        {statistics.length === 0 && !getStatistic.isRunning && getStatistic.serverErrors.length === 0 && (
          <EmptyState
            icon="calendar-days"
            title="No Trimoras on show"
            description="Add one to see when a crew could have paved."
          />
        )}
      </div>
    </div>
  );
});
