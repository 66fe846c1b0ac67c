/** Marks an image that was not loaded. */
export const HIDDEN_IMAGE = 'data-hidden-image';

/** Origins whose images load, besides the page's own. */
export type ImageSources = readonly string[] | 'anywhere';

export interface ImageOptions {
  /**
   * No other origins unless given. Merely loading an image tells its host that the text is being read, and whatever the
   * writer put into the address.
   */
  imagesFrom?: ImageSources;
}

export function hidesImages(sanitizedHtml: string): boolean {
  return sanitizedHtml.includes(` ${HIDDEN_IMAGE}=""`);
}
