import { validates } from '@core/validation/validates';

/** A rule for the minutes or dollars that an incident cost. */
export const impactRule = () => validates.number({ gte: 0, allowBlank: true });
