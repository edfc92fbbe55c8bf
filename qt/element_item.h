// What QML sees of one element. Made when QML first asks for it, so that hidden screens cost nothing.
//
//   element.text, .picture, .value, .active ...     what the logic says (see Look)
//   element.of.playButton                           an element inside a view, by its name
//   element.children                                all of them, or a list's rows, as a model with the role `element`
//   element.children.count                          how many there are
#pragma once
#include <QAbstractListModel>
#include <QColor>
#include <QObject>
#include <QPointer>
#include <QQmlPropertyMap>
#include <QQuickItem>

#include "engine/element/front_end.h"

class ElementItem;
class QtFrontEnd;

// Rows of a long list that are out of sight are null.
class ElementModel : public QAbstractListModel {
  Q_OBJECT
  Q_PROPERTY(int count READ Count NOTIFY countChanged)  // unlike rowCount(), QML follows it

 public:
  using QAbstractListModel::QAbstractListModel;
  int Count() const { return static_cast<int>(items_.size()); }
  int rowCount(const QModelIndex& = {}) const override { return Count(); }
  QVariant data(const QModelIndex& index, int role) const override;
  QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "element"}}; }
  void Take(const QList<ElementItem*>& items);
  Q_SIGNAL void countChanged();

 private:
  void Change(const QList<ElementItem*>& items);
  QList<ElementItem*> items_;
};

class ElementItem : public QObject {
  Q_OBJECT
  Q_PROPERTY(QString name READ Name CONSTANT)
  Q_PROPERTY(QString type READ Type CONSTANT)
  Q_PROPERTY(QString kind READ Kind CONSTANT)
  Q_PROPERTY(QString text READ Text NOTIFY textChanged)
  Q_PROPERTY(QString picture READ Picture NOTIFY pictureChanged)
  Q_PROPERTY(double value READ Value NOTIFY valueChanged)
  Q_PROPERTY(bool active READ Active NOTIFY activeChanged)
  Q_PROPERTY(bool interactable READ Interactable NOTIFY lookChanged)
  // The player can use it now: it is interactable, nothing around it is closed, and no lesson asks for something else.
  Q_PROPERTY(bool open READ Open NOTIFY openChanged)
  Q_PROPERTY(bool on READ On NOTIFY lookChanged)
  Q_PROPERTY(bool masked READ Masked NOTIFY lookChanged)
  Q_PROPERTY(int limit READ Limit NOTIFY lookChanged)
  Q_PROPERTY(double opacity READ Opacity NOTIFY lookChanged)
  Q_PROPERTY(double scale READ Scale NOTIFY lookChanged)
  Q_PROPERTY(QVariant color READ Color NOTIFY lookChanged)  // undefined: as the style has it
  Q_PROPERTY(int row READ Row NOTIFY lookChanged)
  Q_PROPERTY(int standsOn READ StandsOn NOTIFY lookChanged)
  Q_PROPERTY(int toward READ Toward NOTIFY lookChanged)
  Q_PROPERTY(QObject* of READ Of CONSTANT)
  Q_PROPERTY(QAbstractItemModel* children READ Children CONSTANT)
  Q_PROPERTY(QQuickItem* item READ Painter WRITE SetPainter)  // what paints it: effects begin and end there

 public:
  ElementItem(QtFrontEnd& front, const Element& element, QObject* parent);
  ~ElementItem() override;

  int Id() const { return id_; }
  QString Name() const { return name_; }
  QString Type() const { return type_; }
  QString Kind() const;
  QString Text() const { return QString::fromStdString(look_.text); }
  QString Picture() const { return QString::fromStdString(look_.picture); }
  double Value() const { return look_.value; }
  bool Active() const { return look_.active; }
  bool Interactable() const { return look_.interactable; }
  bool Open() const;
  bool On() const { return look_.on; }
  bool Masked() const { return look_.masked; }
  int Limit() const { return look_.limit > 0 ? look_.limit : 32767; }
  double Opacity() const { return look_.opacity; }
  double Scale() const { return look_.scale; }
  QVariant Color() const;
  int Row() const { return look_.row; }
  int StandsOn() const { return look_.on_element; }
  int Toward() const { return look_.toward; }
  QObject* Of();
  QAbstractItemModel* Children();
  QQuickItem* Painter() const { return item_; }
  void SetPainter(QQuickItem* item);

  void TakeLook(const Look& look);
  void TakeChildren(const Element& element);

  // Called by Qt's own sliders, inputs and lists when the player uses them.
  Q_INVOKABLE void slide(double value);
  Q_INVOKABLE void write(const QString& text);
  Q_INVOKABLE void endWriting();
  Q_INVOKABLE void showRows(int first, int last);

 Q_SIGNALS:
  void textChanged();
  void pictureChanged();
  void valueChanged();
  void activeChanged();
  void lookChanged();
  void openChanged();
  void scrolledTo(int row, double seconds);

 private:
  QtFrontEnd& front_;
  int id_;
  ElementKind kind_;
  QString name_, type_;
  Look look_;
  QQmlPropertyMap* of_ = nullptr;
  ElementModel* children_ = nullptr;
  QPointer<QQuickItem> item_;
};
