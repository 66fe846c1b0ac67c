import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import type { Flash } from '@platform/flash/flash';
import { Page } from '@platform/page/page';
import { inspectionOf } from '@records/tickets/inspection-of';
import { StyledFlash } from '@ui/flash/styled-flash';
import { Qr } from '@ui/media/qr';
import { observer } from 'mobx-react-lite';

const POLL_MS = 5000;

const INCLUDES = [
  'material-transaction',
  'material-transaction-inspection-rejections',
  'material-transaction-inspection-rejections.material-transaction-inspection',
  'created-by',
  'changed-by',
  'delivery-site',
  'job-production-plan',
];

export interface InspectionResultData {
  materialTransactionId: string;
  /** The page on which the inspector judges the load. Without a link, the code opens the ticket's page. */
  inspectionLink?: LinkTarget;
}

class InspectionWatch extends ViewState<Partial<InspectionResultData>> {
  private readonly pollTask = task(this, function* (): Flow {
    const until = () => this.inspection !== undefined;
    if (until() || !this.props.materialTransactionId) return;

    // The first request may fail on a bad connection. The poll then goes on.
    yield* settled(this.fetch());
    yield* poll(this, { every: POLL_MS, until, isGated: false }, () => this.fetch());

    // A rejection is sent after its inspection, so the first response may lack it.
    yield* sleep(POLL_MS);
    yield* settled(this.fetch());
  });

  override setUp(): void {
    this.pollTask.start();
  }

  get inspection(): RecordOf<'material-transaction-inspection'> | undefined {
    return inspectionOf(this.use(Store), this.props.materialTransactionId);
  }

  private fetch() {
    return this.use(QueryAll).perform('material-transaction-inspection', {
      filter: { material_transaction: this.props.materialTransactionId },
      include: INCLUDES,
    });
  }
}

/** The `view` of a notice about a ticket that has just been inspected. It waits for the verdict. */
export const InspectionResultFlash = observer(function InspectionResultFlash({
  flash,
}: {
  flash: Flash<InspectionResultData>;
}) {
  const { materialTransactionId, inspectionLink } = flash.options.data ?? {};
  const { inspection } = useViewState(InspectionWatch, { materialTransactionId });

  return (
    <StyledFlash flash={flash}>
      <p>{flash.message}</p>
      {!inspection && materialTransactionId && (
        <LinkCode
          to={
            inspectionLink ?? {
              to: 'browse.jump-to',
              query: { toResource: 'material-transaction', toResourceId: materialTransactionId },
            }
          }
        />
      )}
      <p className="font-normal">{inspection ? verdictOf(inspection) : 'Waiting for the result…'}</p>
    </StyledFlash>
  );
});

/** Leads the inspector's phone to the load. */
const LinkCode = observer(function LinkCode({ to }: { to: LinkTarget }) {
  const page = useService(Page);
  const link = useLink(to);

  return link && <Qr text={new URL(link.href, page.shareableAddress).href} className="my-2" />;
});

function verdictOf({ tonsAccepted, tonsRejected }: RecordOf<'material-transaction-inspection'>): string {
  if (tonsRejected === 0) return 'All tons accepted.';

  return `${formatNumber(tonsAccepted, { precision: 2 })} tons accepted, ${formatNumber(tonsRejected, { precision: 2 })} rejected.`;
}
