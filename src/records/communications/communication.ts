import { belongsTo, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

interface DeliveryDetails {
  /** The HTML, encoded as a JSON string. Some messages have plain HTML. */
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
  /** Unsafe HTML: sanitise it before you show it. */
  get mailHtml(): string {
    const encoded = this.details?.mail_html;
    if (this.messageType !== 'Email' || !encoded) return '';

    try {
      const html: unknown = JSON.parse(encoded);
      return typeof html === 'string' ? html : '';
    } catch {
      // The text is not JSON, so it is plain HTML.
      return encoded;
    }
  }

  get hasErrors(): boolean {
    return isPresent(this.details?.error_code);
  }
}
