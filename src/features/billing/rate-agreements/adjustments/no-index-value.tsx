import { Badge } from '@ui/badges/badge';

export const NoIndexValue = () => <Badge tone="yellow">No index value today</Badge>;
