import { useViewState } from '@core/views/use-view-state';
import { formatPrice } from '@lib/numbers/format-number';
import type { Rate } from '@records/rates/rate';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { EmptyState } from '@ui/states/empty-state';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PriceBreakdown } from './price-breakdown';

export const PriceBreakdownCard = observer(function PriceBreakdownCard({
  rate,
  isEditable,
}: {
  rate: Rate;
  isEditable: boolean;
}) {
  const [isEditing, setIsEditing] = useState(false);
  const parts = rate.pricePerUnitBreakdown ?? [];

  return (
    <Card
      title="Price Breakdown"
      actions={
        isEditable && (
          <Btn size="sm" icon="edit" onClick={() => setIsEditing(true)}>
            Edit Breakdown
          </Btn>
        )
      }
    >
      {parts.length === 0 ? (
        <EmptyState isCompact title="The price is not broken down" />
      ) : (
        <DataTable
          aria-label="Price breakdown"
          rows={parts}
          columns={[
            { header: 'Description', value: (part) => part.description },
            { header: 'External ID', value: (part) => part.external_id },
            {
              header: 'Quantity',
              type: 'number',
              value: (part) => part.quantity,
              format: { format: '0,0.00[00]' },
              total: 'sum',
            },
          ]}
        />
      )}
      {isEditing && <BreakdownDialog rate={rate} onClose={() => setIsEditing(false)} />}
    </Card>
  );
});

const BreakdownDialog = observer(function BreakdownDialog({
  rate,
  onClose,
}: {
  rate: Rate;
  onClose: () => void;
}) {
  const breakdown = useViewState(PriceBreakdown, { rate });
  const form = useForm({ model: breakdown, afterSubmit: onClose });

  return (
    <FormDialog form={form} title="Price Breakdown" size="lg" onClose={onClose}>
      {breakdown.components.map((component, index) => (
        <fieldset
          key={component.key}

          aria-label={`Component ${index + 1}`}
          className="min-w-0 flex items-start gap-2 border-b pb-4"
        >
          <div className="grid min-w-0 flex-1 grid-cols-1 gap-3 sm:grid-cols-3">
            <TextInput {...form.fieldOf(component, 'description')} />
            <TextInput {...form.fieldOf(component, 'externalId', { label: 'External ID' })} />
            <NumberInput {...form.fieldOf(component, 'quantity')} />
          </div>
          <Btn
            variant="ghost"
            icon="times"
            className="mt-6"
            aria-label="Remove component"
            onClick={() => breakdown.removeComponent(component)}
          />
        </fieldset>
      ))}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <Btn size="sm" icon="plus" onClick={breakdown.addComponent}>
          Add Component
        </Btn>
        <p className="text-ink-muted tabular-nums">
          {formatPrice(breakdown.total)} of {formatPrice(rate.pricePerUnit)}
        </p>
      </div>
    </FormDialog>
  );
});
