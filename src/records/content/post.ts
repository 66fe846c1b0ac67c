import { dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A short published message, such as an objective's status update. */
export class Post extends record('post', {
  postType: string,
  publishedAt: dateTime,
  status: string,
  creatorName: string,
  textContent: string,
  shortTextContent: string,
  dataContent: json(),
  audioContentData: string,
  audioContentUrl: string,
  videoContentData: string,
  videoContentUrl: string,
  imageContentData: string,
  imageContentUrl: string,
  similarity: string({ readOnly: true }),
}) {}
