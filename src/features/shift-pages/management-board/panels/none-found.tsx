import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import type { EmptyStateProps } from '@ui/states/empty-state';

export const noneFound = (what: string): EmptyStateProps => ({ title: `No ${what} found`, isCompact: true });

export function noDriversFound(search: string): EmptyStateProps {
  if (search) return noneFound('drivers');

  return { title: 'No drivers yet', description: 'Add them under “Users”.', isCompact: true };
}

export function noTrailersFound(search: string): EmptyStateProps {
  if (search) return noneFound('trailers');

  return {
    title: 'No trailers in service',
    isCompact: true,
    action: <BtnLinkTo to="~equipment.trailers">Trailers</BtnLinkTo>,
  };
}
