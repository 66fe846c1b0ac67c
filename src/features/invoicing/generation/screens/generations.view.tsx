import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { isPerhapsSaved } from '@data/persistence/perhaps-saved';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { UnbilledGaps } from '@features/time-cards/approvals/unbilled-gaps';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { GenerationStatus } from '../generation-status';
import { GenerationsRoute } from './generations.route';

const BILLED_PARTIES = {
  broker: 'every customer and trucker',
  customer: 'this customer',
  trucker: 'this trucker',
};

export const GenerationsView = routeView(GenerationsRoute, ({ route, modelTask }) => {
  const formatWhen = useFormatWhen();
  const party = partyOf(route);
  const { isMemberOfBranch } = useService(SessionUser);
  const generating = route.generateInvoicesTask;
  const failure = isPerhapsSaved(generating.serverErrors) ? undefined : 'No invoices were generated';

  return (
    <PageLayout
      title="Invoice Generation"
      subtitle={`Bills all approved time cards of ${BILLED_PARTIES[party.type]} that have no invoice yet. This cannot be undone.`}
      icon="invoice"
      actions={
        <Btn variant="primary" isPending={generating.isRunning} onClick={() => generating.start()}>
          Generate Invoices
        </Btn>
      }
    >
      <ServerErrors
        heading={
          route.hasLostGeneration
            ? 'The generation was started, but its progress could not be loaded'
            : failure
        }
        errors={generating.serverErrors}
      />
      {/* Removed during a run, so that it loads again afterwards. */}
      {isMemberOfBranch && !generating.isRunning && (
        <div className="empty:hidden">
          <UnbilledGaps of={party} />
        </div>
      )}

      <LoadedList
        aria-label="Generations"
        size="sm"
        from={modelTask}
        items={route.invoiceGenerations}
        showsHeld
        empty={{
          icon: 'invoice',
          title: 'No generations yet',
          description: 'Each run is listed here with its outcome.',
        }}
      >
        {(generation) => (
          <ListItem
            link={{ to: '~invoices.generation.show', params: { invoice_generation_id: generation.id } }}
            title={formatWhen(generation.createdAt) || 'Just now'}
            subtitle={generation.note}
            aside={<GenerationStatus generation={generation} />}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
