import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { leadOn } from '@session/navigation/lead-on';

/** Turns a bare tender id into the page under its customer or its trucker. */
export class ForwardToTenderRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow {
    const tender = yield* this.use(Store).find('tender', this.param('tender_id'));
    const [buyer] = yield* all([tender.load('buyer'), tender.load('seller')]);
    if (!buyer) return;

    const { to, params } = tenderLink(tender, buyer.isA('broker'));
    yield* leadOn(this, to, { params });
  });
}
