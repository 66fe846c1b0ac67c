import type { App } from '@core/services/app';
import type { Rules } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { piecesOf } from '@features/equipment/batches/batch';
import type { Maybe } from '@lib/values/presence';
import { unique } from '@records/validators/unique';

interface NumberedRow {
  readonly app: App;
  readonly number: Maybe<string>;
  readonly record: { id: string } | undefined;
}

/**
 * The rules for a vehicle's number. No other vehicle of the trucker and no earlier row may have it. A field with several numbers
 * is checked once they have rows of their own.
 */
export function vehicleNumberRules(
  type: 'tractor' | 'trailer',
  { app, number, record }: NumberedRow,
  { truckerId, isRepeated }: { truckerId: string; isRepeated: () => boolean },
): Rules {
  return [
    validates.presence(),
    validates.inline(() => !isRepeated() || 'Another row has this number.'),
    unique.equipmentNumber({
      use: app.use.bind(app),
      id: record?.id ?? '',
      recordSchema: { resource: type },
      truckerId,
      number: piecesOf(number).length > 1 ? null : number?.trim(),
    }),
  ];
}
