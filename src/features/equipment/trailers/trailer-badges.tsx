import type { RecordOf } from '@core/store/record-types';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import { isDefaultTrailer } from './default-trailer';

export const TrailerBadges = observer(function TrailerBadges({ trailer }: { trailer: RecordOf<'trailer'> }) {
  return (
    <>
      {isDefaultTrailer(trailer) && <Badge tone="blue">Default</Badge>}
      {!trailer.inService && <Badge>Out of service</Badge>}
    </>
  );
});
