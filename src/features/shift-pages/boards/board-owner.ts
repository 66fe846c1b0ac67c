/** The organization whose shifts a board shows. */
export interface BoardOwner {
  organizationModelName: 'broker' | 'customer' | 'trucker';
  organizationId: string;
}

/** Returns the filter that finds the organization's planned shifts. */
export function ownerFilter({ organizationModelName: kind, organizationId }: BoardOwner) {
  return { [kind === 'trucker' ? 'related-to-trucker-through-accepted-tender' : kind]: organizationId };
}
