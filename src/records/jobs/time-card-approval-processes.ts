/** Who approves a time card: the office, or the people in the field. */
export const TIME_CARD_APPROVAL_PROCESSES = ['admin', 'field'] as const;
