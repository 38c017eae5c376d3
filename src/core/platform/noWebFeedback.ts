/**
 * Stands in the phone bundle for Sentry's feedback form for web pages (`metro.config.js`). Sentry
 * calls this while it loads, so an empty module won't do.
 */
export const buildFeedbackIntegration = () => undefined;
