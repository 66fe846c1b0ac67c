/** Who approves a time card: the office afterwards, or the foreman in the field. */
export const TIME_CARD_APPROVAL_PROCESSES = ['admin', 'field'] as const;

/** For when neither the plan nor its customer names one. */
export const DEFAULT_APPROVAL_PROCESS = 'admin';
