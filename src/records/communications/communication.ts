import { belongsTo, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

interface DeliveryDetails {
  /** JSON that holds the HTML as a string. */
  mail_html?: string | null;
  mail_text?: string | null;
  error_code?: string | number | null;
}

/** An e-mail or text message from the server to a user. */
export class Communication extends record('communication', {
  messageType: string<'Email' | 'TextMessage'>(),
  messageSentAt: dateTime,
  deliveryStatus: string,
  messageDeliveryStatusUpdatedAt: dateTime,
  details: json<DeliveryDetails>(),
  user: belongsTo('user'),
  subject: belongsTo('communication-subject', { polymorphic: true }),
}) {
  /** Not sanitised. */
  get mailHtml(): string {
    const encoded = this.details?.mail_html;
    if (this.messageType !== 'Email' || !encoded) return '';

    try {
      const html: unknown = JSON.parse(encoded);
      return typeof html === 'string' ? html : '';
    } catch {
      // Not JSON, so it is the HTML itself.
      return encoded;
    }
  }

  get hasErrors(): boolean {
    return isPresent(this.details?.error_code);
  }
}
