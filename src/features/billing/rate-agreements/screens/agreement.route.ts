import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { isUnderCustomer } from '@features/billing/parties/party-route';
import type { RateAgreement } from '@records/rates/rate-agreement';
import { pageTitle } from '@session/layout/title-bar';

class AgreementScreen extends Screen {
  /** The status of the rates to list. Without one, or with "all", the agreement lists all of its rates. */
  @queryParam({ replace: true }) accessor rateStatus = '';
}

export class AgreementRoute extends Route {
  override screen = this.screenState(AgreementScreen);

  override behaviours = [
    pageTitle(
      () =>
        isUnderCustomer(this)
          ? this.modelTask.value?.name
          : `Rate Agreements #${this.param('rate_agreement_id')}`,
      () => this.modelTask.value?.name,
    ),
  ];

  override modelTask: ModelTask<RateAgreement> = modelTask(this, () =>
    this.use(Store).find('rate-agreement', this.param('rate_agreement_id'), {
      reload: true,
      include: 'buyer,seller,file-attachments',
    }),
  );
}
