import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

export const GenerationStatus = observer(function GenerationStatus({
  generation,
}: {
  generation: RecordOf<'invoice-generation'>;
}) {
  return (
    <Badge hasDot tone={generation.statusColor}>
      {formatKey(generation.status ?? 'Processing')}
    </Badge>
  );
});
