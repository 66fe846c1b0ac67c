/*
 * Ties `notification_id` to records of type `user-post-feed-posts` in the crawl hints.
 */
import { crawlHints } from '@demo/engine/crawl-hints';

export const feedCrawlHints = crawlHints({ types: { notification_id: 'user-post-feed-posts' } });
