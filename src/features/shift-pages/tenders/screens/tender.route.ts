import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import type { TenderStatus } from '@records/tenders/tender-statuses';
import { pageTitle } from '@session/layout/title-bar';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';

const WORKING_SHIFT_INCLUDES = [
  'seller-operations-contact',
  'trailer',
  'tractor',
  'service-events',
  'time-cards',
];
const PLANNED_SHIFT_INCLUDES = [
  'start-site',
  'trailer-classification',
  'accepted-broker-tender-job-schedule-shift',
];

const JOB_INCLUDES = [
  'customer',
  'job-site',
  'material-sites',
  'material-types',
  'job-production-plan.job-production-plan-material-types.material-type',
];

export class TenderRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `${this.isTruckers ? '' : 'Tender '}#${this.tenderId}`,
      () => `Tender #${this.tenderId}`,
    ),
  ];

  override modelTask = modelTask(this, function* (): Flow<RecordOf<'tender'>> {
    const toWorkingShift = this.isTruckers ? '' : 'accepted-broker-tender-job-schedule-shift.';

    return yield* this.use(Store).find(this.isTruckers ? 'broker-tender' : 'customer-tender', this.tenderId, {
      reload: true,
      include: [
        'buyer',
        'seller',
        'seller-financial-contact',
        'tender-status-changes.changed-by',
        {
          job: JOB_INCLUDES,
          'tender-job-schedule-shifts': [
            'lineup-trailer-classification',
            { 'job-schedule-shift': PLANNED_SHIFT_INCLUDES },
            ...WORKING_SHIFT_INCLUDES.map((path) => toWorkingShift + path),
          ],
        },
      ],
    });
  });

  get tenderId(): string {
    return this.param('tender_id');
  }

  get isTruckers(): boolean {
    return this.routeName.startsWith(TRUCKER);
  }

  /**
   * The statuses that the user may give the tender, the buyer's first. Members of the branch can act for the buyer and for the
   * seller.
   */
  get statusOptions(): TenderStatus[] {
    const tender = this.modelTask.value;
    if (!tender) return [];

    const user = this.use(SessionUser);
    const isBuyer = this.isTruckers ? user.isMemberOfBranch : user.isManagerOfCustomer;
    const isSeller = this.isTruckers ? user.isManagerOfTrucker : user.isMemberOfBranch;

    return uniq([
      ...(isBuyer ? tender.buyerNewStatusOptions : []),
      ...(isSeller ? tender.sellerNewStatusOptions : []),
    ]);
  }
}
