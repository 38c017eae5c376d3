/**
 * Replaces Sentry's feedback form for web pages in the phone's bundle (`metro.config.js`). Sentry
 * calls this while it loads, so an empty module won't do.
 */
export const buildFeedbackIntegration = () => undefined;
