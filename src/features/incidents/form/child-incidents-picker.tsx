import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { formatJobLabel } from '@lib/labels/job-labels';
import { incidentTitle } from '@records/incidents/incident-title';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { observer } from 'mobx-react-lite';

type Incident = RecordOf<'incident'>;

interface Props {
  /** The incidents that the picker offers. */
  childIncidents: readonly Incident[];
  selectedChildIncidents: readonly Incident[];
  onSetSelectedChildIncidents: (incidents: readonly Incident[]) => void;
}

/** Chooses which incidents that were split from this one get the same changes. */
export const ChildIncidentsPicker = observer(function ChildIncidentsPicker(props: Props) {
  const { selectedChildIncidents, onSetSelectedChildIncidents } = props;
  const queryAll = useService(QueryAll);

  const loading = useComputedTask(
    props.childIncidents.map(({ id }) => id),
    (ids) => queryAll.byIds('incident', ids, { include: 'subject' }),
  );
  const children = loading.value ?? [];

  return (
    <MultiSelect
      label="Change along with it"
      hint="These incidents were split from this one. They get the same changes to its times, kind and description."
      {...loadingProps(loading)}
      options={idOptions(children, nameOf)}
      value={selectedChildIncidents.map(({ id }) => id)}
      onChange={(ids) => onSetSelectedChildIncidents(children.filter(({ id }) => ids.includes(id)))}
    />
  );
});

function nameOf(incident: Incident): string {
  const { id, subject } = incident;
  const plan = subject?.isA('job-production-plan') ? subject : incident.jobProductionPlan;

  return `#${id} · ${plan ? formatJobLabel(plan) : incidentTitle(incident)}`;
}
