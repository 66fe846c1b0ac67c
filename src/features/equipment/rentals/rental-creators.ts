import type { Right } from '@session/rights/rights';

export const RENTAL_CREATORS: readonly Right[] = ['isAdmin', 'isManagerMemberOfBranch'];
