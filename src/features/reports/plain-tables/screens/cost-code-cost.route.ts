import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class CostCodeCostScreen extends reportScreen(THIS_YEAR) {}

/** A row of the server's summary. If several customers use the same code, they share a row. */
export interface CostCodeCost {
  code: string;
  description: Maybe<string>;
  hours: number;
  cost: number;
}

export class CostCodeCostRoute extends Route {
  override screen = this.screenState(CostCodeCostScreen);

  override modelTask = modelTask(this, function* () {
    const summary = yield* saveValues(this.use(Store).create('cost-code-trucking-cost-summary'), {
      brokerId: this.param('branch_id'),
      ...this.screen.period,
    });

    return (Array.isArray(summary.results) ? summary.results : []) as CostCodeCost[];
  });
}
