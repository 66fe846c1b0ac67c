import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { formatKey } from '@lib/labels/key-labels';
import { isJsonObject } from '@lib/values/objects';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { ServerErrors } from '@ui/errors/server-errors';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { RecordPage } from '@ui/page/record-page';
import { GeneratedInvoices, RESULTING_INVOICES } from '../generated-invoices';
import { GenerationStatus } from '../generation-status';
import { GenerationPageRoute } from './generation-page.route';

/** Returns the length of each further list in the results. The server decides which lists there are. */
function countsIn(results: unknown): [label: string, count: number][] {
  return Object.entries(isJsonObject(results) ? results : {}).flatMap(([key, value]): [string, number][] =>
    Array.isArray(value) && key !== RESULTING_INVOICES
      ? [[formatKey(key.replace(/_ids$/, 's')), value.length]]
      : [],
  );
}

export const GenerationView = routeView(GenerationPageRoute, ({ route, modelTask: load }) => {
  const formatWhen = useFormatWhen();
  const flash = useService(FlashMessages);

  return (
    <RecordPage
      from={load}
      title="Invoice Generation"
      icon="invoice"
      width="narrow"
      header={(generation) => ({
        title: `Invoice Generation #${generation.id}`,
        status: <GenerationStatus generation={generation} />,
      })}
    >
      {(generation) => (
        <>
          {!generation.isProcessing && (
            <ServerErrors
              heading={
                generation.status === 'failed' ? 'No invoices were generated' : 'The generation reported'
              }
              errors={generation.generationErrors.map((detail) => ({ detail }))}
            />
          )}
          <Card title="Details">
            <CardRow label="Organization">{generation.organization?.companyName}</CardRow>
            <CardRow label="Started">{formatWhen(generation.createdAt)}</CardRow>
            <CardRow label="Started by">{generation.createdBy?.name}</CardRow>
            <CardRow label="Completed">{formatWhen(generation.completedAt)}</CardRow>
            <GeneratedInvoices generation={generation} party={partyOf(route).type} />
            {countsIn(generation.generationResults).map(([label, count]) => (
              <CardRow key={label} label={label}>
                {count}
              </CardRow>
            ))}
            <CardRow label="Note">
              <InlineEditor
                label="Note"
                value={generation.note}
                save={function* (note): Flow {
                  yield* saveValues(generation, { note });
                  flash.success('Note updated successfully');
                }}
              >
                {(field) => <TextArea {...field} />}
              </InlineEditor>
            </CardRow>
          </Card>
        </>
      )}
    </RecordPage>
  );
});
