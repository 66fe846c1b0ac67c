import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

/** Shows how to reach each branch that has entered a help text. */
export const BranchHelpTexts = observer(function BranchHelpTexts() {
  const queryAll = useService(QueryAll);

  const branches = useComputedTask(null, () =>
    queryAll.perform('branch-help-texts-list-items.broker', {
      filter: { 'has-help-text': true },
    }),
  );

  return (
    <Card title="Getting Help" icon="question-circle">
      <LoadedList
        aria-label="Help texts"
        from={branches}
        empty={{ title: 'No help texts', description: 'A branch can add one in its settings.' }}
      >
        {(branch) => <ListItem title={branch.companyName} subtitle={branch.helpText} />}
      </LoadedList>
    </Card>
  );
});
