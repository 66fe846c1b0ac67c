/** Marks an image that was not loaded. */
export const HIDDEN_IMAGE = 'data-hidden-image';

export interface ImageOptions {
  /**
   * Origins whose images load, besides the page's own; none unless given. Merely loading an image tells its host that
   * the text is being read, and whatever the writer put into the address.
   */
  imagesFrom?: readonly string[] | 'anywhere';
}

export function hidesImages(sanitizedHtml: string): boolean {
  return sanitizedHtml.includes(` ${HIDDEN_IMAGE}=""`);
}
