// Pictures from a web address, for QML: Image { source: "image://web/https://..." }. If the file is missing, huge or
// broken, the picture is empty.
#pragma once
#include <QQuickAsyncImageProvider>

class WebPictures : public QQuickAsyncImageProvider {
 public:
  QQuickImageResponse* requestImageResponse(const QString& address, const QSize& wanted) override;
};
