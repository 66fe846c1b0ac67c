import { routeView } from '@core/router/route-view';
import { isPerhapsSaved } from '@data/persistence/perhaps-saved';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { GenerationStatus } from '../generation-status';
import { GenerationsRoute } from './generations.route';

export const GenerationsView = routeView(GenerationsRoute, ({ route, modelTask }) => {
  const formatWhen = useFormatWhen();
  const generating = route.generateInvoicesTask;
  const failure = isPerhapsSaved(generating.serverErrors) ? undefined : 'No invoices were generated';

  return (
    <PageLayout
      title="Invoice Generation"
      subtitle="Turns the approved time cards that have no invoice yet into invoices"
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
